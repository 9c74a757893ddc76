/**
 * Plays a recording from the time when records had no separate recording for each voice. The form
 * can't change it.
 */
export const OldAudio = ({ label, src }: { label: string; src?: string | null }) =>
  src && (
    <div className="flex flex-wrap items-center gap-2">
      <span className="min-w-24">{label}</span>
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- the form contains the spoken text */}
      <audio controls aria-label={label} src={src} className="h-9 max-w-full">
        Trình duyệt của bạn không hỗ trợ phát âm thanh.
      </audio>
    </div>
  )

interface OldAudiosProps {
  /** URLs of the recordings. */
  audio: string | null | undefined
  audio_vn: string | null | undefined
}

/** Plays the old recordings of a text and of its Vietnamese translation. */
export const OldAudios = ({ audio, audio_vn }: OldAudiosProps) =>
  (audio || audio_vn) && (
    <section className="space-y-2 rounded-xl border border-line p-4 text-sm">
      <h3 className="font-semibold">Audio cũ:</h3>
      <OldAudio label="Zaravav:" src={audio} />
      <OldAudio label="Vietnamese:" src={audio_vn} />
    </section>
  )
