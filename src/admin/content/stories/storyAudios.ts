import type { FormValue } from '@/api/forms'
import type { AudioFileRow } from '@/admin/records/audio/audioRows'
import { deleteAdminAudio, updateAdminAudio } from '@/admin/records/audio/service'
import type { Audio } from '@/admin/records/audio/types'

/** A story's request takes new files alone; each replaces the recording of its voice. */
export const newAudioFields = (rows: AudioFileRow[]): [name: string, value: FormValue][] =>
  rows.flatMap(({ file, voice_id, is_default }, i) =>
    file
      ? [
          [`audios[${i}][file]`, file],
          [`audios[${i}][voice_id]`, voice_id || null],
          [`audios[${i}][is_default]`, is_default ? '1' : '0'],
        ]
      : [],
  )

const storeAudio = (audio: Audio, { voice_id, is_default }: AudioFileRow) =>
  updateAdminAudio(audio.id, {
    audioable_type: audio.audioable_type,
    audioable_id: String(audio.audioable_id),
    voice_id: String(voice_id ?? ''),
    is_default: Boolean(is_default),
  })

/** The row of a recording whose file stays while another voice is named for it. */
const rowWithNewVoice = (audio: Audio, rows: AudioFileRow[]) =>
  rows.find((row) => row.id === audio.id && !row.file && row.voice_id !== audio.voice_id)

/** To be done before the story's request, in which a new file would replace the recording of its old voice. */
export const saveNewVoices = (stored: Audio[], rows: AudioFileRow[]) =>
  Promise.all(
    stored.map(async (audio) => {
      const row = rowWithNewVoice(audio, rows)
      if (row) await storeAudio(audio, row)
    }),
  )

/** What else was changed about the stored recordings goes to the audio library. Tells whether all of it went well. */
export async function saveStoredAudios(stored: Audio[], rows: AudioFileRow[]): Promise<boolean> {
  const changes = stored.flatMap((audio) => {
    if (rowWithNewVoice(audio, rows)) return []
    const isReplaced = rows.some((row) => row.file && row.voice_id === audio.voice_id)
    if (audio.voice_id && isReplaced) return []
    const row = rows.find(({ id }) => id === audio.id)
    if (!row || row.file) return [deleteAdminAudio(audio.id)]
    return Boolean(row.is_default) === Boolean(audio.is_default) ? [] : [storeAudio(audio, row)]
  })
  const outcomes = await Promise.allSettled(changes)
  return outcomes.every(({ status }) => status === 'fulfilled')
}
