/*
 * Creates or edits a listening exercise with its translations and recordings. With an id, the
 * exercise is loaded first and the fields appear only once it is there; without one, they appear
 * at once with defaults. The fields keep their values in a single form state, which is turned into
 * form data on submit. Whether an exercise was passed in decides between an update and a creation,
 * and `onSuccess` receives the exercise from the response.
 */
import { FormButtons } from '@/admin/kit/parts'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { AudioFilesEditor } from '../audio/AudioFilesEditor'
import { toAudioFields, toAudioRows } from '../audio/audioRows'
import { LevelSelect } from '../level/LevelSelect'
import {
  createAdminListeningExercise,
  fetchAdminListeningExercise,
  updateAdminListeningExercise,
} from './service'
import type { AudioType, ListeningExercise } from './types'

interface FormProps {
  onSuccess: (exercise: ListeningExercise) => void
  /** A toast shows this text after a failed load or save. */
  errorText: string
  onCancel: () => void
}

interface ListeningExerciseFormProps extends FormProps {
  /**
   * Null and `undefined` both mean a new exercise.
   */
  id?: number | string | null
}

export const ListeningExerciseForm = ({ id, ...formProps }: ListeningExerciseFormProps) =>
  id == null ? (
    <Fields {...formProps} />
  ) : (
    <StoredRecord
      id={id}
      load={fetchAdminListeningExercise}
      onFailure={() => toast.error(formProps.errorText)}
      errorText="Không thể tải bài nghe"
    >
      {(exercise) => <Fields exercise={exercise} {...formProps} />}
    </StoredRecord>
  )

/**
 * Mounted only after a stored exercise has loaded, so the initial values can be read from it
 * directly. Without `exercise`, the same fields create a new one.
 */
function Fields({
  exercise,
  onSuccess,
  errorText,
  onCancel,
}: FormProps & { exercise?: ListeningExercise }) {
  const form = useRecordForm({
    // Missing texts become empty, since the inputs need a value. `is_active` uses `??`, so a
    // stored false stays false and only a missing value becomes true. The duration uses `||`, so a
    // stored 0 shows as an empty field.
    initial: () => ({
      title: exercise?.title ?? '',
      level_id: String(exercise?.level_id ?? ''),
      description: exercise?.description ?? '',
      subtitle: exercise?.subtitle ?? '',
      translations: readTranslationsOrEmpty(exercise?.translations),
      audio_type: exercise?.audio_type ?? 'dialogue',
      duration_seconds: String(exercise?.duration_seconds || ''),
      audios: toAudioRows(exercise?.audios),
      is_active: exercise?.is_active ?? true,
    }),
    // Gives false for a title that is filled in, which means no error. Only the main title is
    // checked here, not its translation.
    validate: ({ title }) => ({ title: !title && 'Tiêu đề là bắt buộc' }),
    // An empty duration becomes 0 again, because `Number('')` is 0, so a stored 0 survives a save
    // without edits; "40" becomes 40. Translations are sent as one JSON text, while the recordings
    // add a varying number of entries at the end.
    save(values) {
      const body = toFormData([
        ['title', values.title],
        ['description', values.description],
        ['subtitle', values.subtitle],
        ['duration_seconds', Number(values.duration_seconds)],
        ['level_id', values.level_id],
        ['audio_type', values.audio_type],
        ['is_active', values.is_active],
        ['translations', stringifyTranslations(values.translations)],
        ...toAudioFields(values.audios),
      ])
      return exercise
        ? updateAdminListeningExercise(exercise.id, body)
        : createAdminListeningExercise(body)
    },
    // The response wraps the exercise in `data`, and callers get only the exercise.
    onSaved: ({ data }) => onSuccess(data),
    onRefused: () => toast.error(errorText),
    failureTitle: errorText,
  })
  // The level, the audio type, the translations and the recordings take their value and a change
  // handler separately. The other inputs get both from `form.field` or `form.checkbox`. All of
  // them write to the same state.
  const { values } = form

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Tiêu Đề" hasRequiredMark {...form.field('title')} />
      <div className="grid gap-4 md:grid-cols-2">
        <LevelSelect
          label="Cấp Độ"
          value={values.level_id}
          onChange={(id) => form.set('level_id', id)}
        />
        <TextArea label="Mô Tả" rows={1} {...form.field('description')} />
      </div>
      <TextArea
        label="Phụ Đề"
        rows={4}
        placeholder="Nhập phụ đề cho bài nghe (tùy chọn)"
        {...form.field('subtitle')}
      />
      <TranslationFieldsEditor
        formData={values}
        setFormData={form.setValues}
        fields={[
          { name: 'title', label: 'Tiêu Đề', required: true },
          { name: 'description', label: 'Mô Tả', type: 'textarea' },
          { name: 'subtitle', label: 'Phụ Đề', type: 'textarea' },
        ]}
      />
      <div className="grid gap-4 md:grid-cols-2">
        <SelectField
          label="Loại Âm Thanh"
          value={values.audio_type}
          onChange={(type) => form.set('audio_type', type as AudioType)}
        >
          <option value="dialogue">Đối thoại</option>
          <option value="monologue">Độc thoại</option>
          <option value="situation">Tình huống</option>
        </SelectField>
        <TextField
          label="Thời Lượng (giây)"
          type="number"
          min={0}
          {...form.field('duration_seconds')}
        />
      </div>
      <AudioFilesEditor audios={values.audios} onChange={(audios) => form.set('audios', audios)} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons
        onCancel={onCancel}
        cancel="Cancel"
        save={exercise ? 'Sửa' : 'Tạo'}
        form={form}
      />
    </Form>
  )
}
