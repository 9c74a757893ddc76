/*
 * Holds the form for one subtitle and sends it to the server, as a creation when subtitle is
 * undefined and as an update otherwise. Stored values are turned into form values, edited through
 * form.field and form.set, checked, and turned back into a request body on save. Two kinds of
 * playback are offered: onPlay plays what is stored, while the preview button plays the exercise's
 * recording between the times now typed in the form. The playback failure handler is exported so
 * that other users of useSounds can report errors the same way.
 */
import { Play } from 'lucide-react'
import { createSavingToasts } from '@/admin/exercises/forms'
import { FormButtons } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningExercise, ListeningSubtitle } from '@/admin/records/listening/types'
import { audioProxyUrl } from '@/api/media'
import { Button } from '@/ui/Button'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import {
  SubtitleFields,
  parseSubtitleNumbers,
  getSubtitleValues,
  validateTimes,
} from '../lineFields'
import { createAdminListeningSubtitle, updateAdminListeningSubtitle } from '../service'
import { AlternativesEditor } from './AlternativesEditor'
import { readTranslations, writeTranslations } from './subtitleTranslations'

interface ListeningSubtitleEditorProps {
  exercise: ListeningExercise
  /**
   * Undefined means that a new subtitle is being added. This one value decides the request, the
   * title, the toast wording and how an empty speaker is sent.
   */
  subtitle: ListeningSubtitle | undefined
  /** Plays the stored subtitle. */
  onPlay?: () => void
  onClose: () => void
  /**
   * Receives the fields that were sent, not a record read back from the server.
   */
  onSaved: (sent: Partial<ListeningSubtitle>) => void
}

/** The form to add a subtitle, or to edit one in its row. */
export function ListeningSubtitleEditor({
  exercise,
  subtitle,
  onPlay,
  onClose,
  onSaved,
}: ListeningSubtitleEditorProps) {
  const form = useRecordForm({
    // Both readers also accept a missing subtitle, which is how the add form gets its starting
    // values. Their results are merged into one object, so a key present in both would take its
    // value from readTranslations.
    initial: () => ({
      ...getSubtitleValues(subtitle),
      ...readTranslations(subtitle?.translations),
    }),
    // A rule yields a message when it fails and false when it holds. For example, "   " trims to
    // an empty string, so the required message is returned, while " Hi " passes and is later sent
    // as "Hi".
    validate: (values) => ({
      text_en: !values.text_en.trim() && 'Văn bản tiếng Anh là bắt buộc',
      ...validateTimes(values),
    }),
    async save(values) {
      const body = {
        listening_exercise_id: exercise.id,
        text_en: values.text_en.trim(),
        ipa: values.ipa.trim(),
        ...parseSubtitleNumbers(values),
        // Send an empty text to clear a stored name: the server keeps fields that are missing in the request.
        speaker: values.speaker.trim() || (subtitle ? '' : undefined),
        translations: writeTranslations(values.alternatives, values.translations),
      }
      await (subtitle
        ? updateAdminListeningSubtitle(subtitle.id, body)
        : createAdminListeningSubtitle(body))
      // Return the body itself, since onSaved is typed to take the sent fields rather than the
      // server's reply.
      return body
    },
    ...createSavingToasts('Phụ đề', subtitle ? 'cập nhật' : 'tạo', onSaved),
  })
  const { values } = form
  const sounds = useSounds(handlePlaybackFailure)
  const title = subtitle ? `Sửa phụ đề #${subtitle.order ?? ''}` : 'Thêm phụ đề'

  return (
    <Form
      takesFocus
      onSubmit={form.submit}
      aria-label={title}
      className="space-y-4 rounded-xl border border-line bg-slate-50 p-3 text-left md:p-4"
    >
      <h3 className="font-semibold">{title}</h3>
      <TextArea label="Văn bản tiếng Anh" hasRequiredMark rows={1} {...form.field('text_en')} />
      <TranslationFieldsEditor
        formData={{ text: values.text_en, translations: values.translations }}
        setFormData={({ translations }) =>
          form.set('translations', readTranslationsOrEmpty(translations))
        }
        fields={[{ name: 'text', label: 'Phụ Đề', required: true }]}
      />
      <TextField label="IPA" {...form.field('ipa')} />
      <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-4">
        <SubtitleFields field={form.field} storedSubtitle={subtitle} />
      </div>
      <AlternativesEditor
        alternatives={values.alternatives}
        onChange={(alternatives) => form.set('alternatives', alternatives)}
      />
      <div className="flex flex-wrap items-end justify-end gap-3">
        {onPlay && (
          <Button look="secondary" onClick={onPlay}>
            <Play aria-hidden className="size-4" /> Nghe
          </Button>
        )}
        <Button
          look="secondary"
          onClick={() => {
            if (!exercise.audio_path) return toast.error('Không có file âm thanh')
            // Reads the times from the form, so a changed start or end can be heard before it is
            // saved. Form values such as "2.5" are converted because play takes numbers here.
            sounds.play(audioProxyUrl(exercise.audio_path), {
              from: Number(values.start_time),
              to: Number(values.end_time),
            })
          }}
        >
          <Play aria-hidden className="size-4" /> Nghe thử
        </Button>
        <FormButtons onCancel={onClose} save="Lưu" form={form} />
      </div>
    </Form>
  )
}

/**
 * Shared with the subtitle table. The component above can refer to this constant although it is
 * defined later, because it is read when the component renders, after the module has been
 * evaluated.
 */
export const handlePlaybackFailure = (failure: unknown) => {
  console.error('Error playing audio:', failure)
  toast.error('Không thể phát audio')
}
