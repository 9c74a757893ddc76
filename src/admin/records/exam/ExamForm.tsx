/*
 * Shows the form that creates an exam or edits a stored one. With an id, the exam is loaded first
 * and only then handed to `Fields`, which can therefore take its initial values from a complete
 * record. `Fields` keeps the whole input in one values object, validates it and sends it to the
 * create or the update request. The exam in the response goes to `onSuccess`.
 */
import { FormButtons } from '@/admin/kit/parts'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import {
  type TranslationMap,
  readTranslationsOrEmpty,
  stringifyTranslations,
} from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { failureText } from '@/api/request'
import { formatClock } from '@/ui/formatClock'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { LevelSelect } from '../level/LevelSelect'
import { createAdminExam, fetchAdminExam, updateAdminExam } from './service'
import type { AdminExam } from './types'

interface FormProps {
  onSuccess: (exam: AdminExam) => void
  onCancel: () => void
  /** A toast shows this text after a failed save. */
  errorText?: string
  /** False if the dialog around the form already shows a title. */
  hasTitle?: boolean
}

interface ExamFormProps extends FormProps {
  /**
   * Null or undefined opens an empty form. Other values, even 0, are treated as the id of a stored
   * exam.
   */
  id?: number | string | null
}

/**
 * The service returns the exam and its attempts side by side in one object. The form needs the
 * exam alone, so `load` moves it directly under `data`, and the render function below receives it
 * as `exam`.
 */
export function ExamForm({ id, ...formProps }: ExamFormProps) {
  if (id == null) return <Fields {...formProps} />
  return (
    <StoredRecord
      id={id}
      load={async (examId) => ({ data: (await fetchAdminExam(examId)).data.exam })}
      onFailure={(failure) => console.error('Failed to fetch exam details:', failure)}
      errorText="Không thể tải bài kiểm tra"
      getReason={failureText}
    >
      {(exam) => <Fields exam={exam} {...formProps} />}
    </StoredRecord>
  )
}

/** A number from the server, or the text that the user entered. */
type NumberInput = number | string

interface ExamValues {
  title: string
  description: string
  /**
   * An empty string as long as no level is chosen, which validation refuses.
   */
  level_id: NumberInput
  /** Seconds. */
  duration: number
  passing_score: NumberInput
  max_score: NumberInput
  is_active: boolean
  is_randomized: boolean
  /**
   * The form has no input for this field or for `max_attempts`. Both are carried in the values so
   * that an update sends back what was loaded.
   */
  lesson_id: NumberInput
  max_attempts: number
  translations: TranslationMap
}

/** The duration in seconds that the form shows for a new exam or an exam without a time limit. */
const defaultDuration = 1800

function Fields({
  exam,
  onSuccess,
  onCancel,
  errorText,
  hasTitle = true,
}: FormProps & { exam?: AdminExam }) {
  const form = useRecordForm({
    // `??` keeps a stored 0 or false: a passing score of 0 stays 0, and only a missing one becomes
    // 70. The duration uses `||` instead, so that a stored 0 becomes the default too.
    initial: (): ExamValues => ({
      title: exam?.title ?? '',
      description: exam?.description ?? '',
      level_id: exam?.level_id ?? '',
      duration: exam?.duration || defaultDuration,
      passing_score: exam?.passing_score ?? 70,
      max_score: exam?.max_score ?? 0,
      is_active: exam?.is_active ?? true,
      is_randomized: exam?.is_randomized ?? false,
      lesson_id: exam?.lesson_id ?? '',
      max_attempts: exam?.max_attempts ?? 0,
      translations: readTranslationsOrEmpty(exam?.translations),
    }),
    // An entry is false for a valid field and otherwise the message to show. The empty passing
    // score needs its own test, because `Number('')` is 0 and would pass the range check.
    validate: ({ title, level_id, duration, passing_score }) => ({
      title: !title.trim() && 'Tiêu đề không được để trống',
      level_id: !level_id && 'Cấp độ không được để trống',
      duration: duration < 30 && 'Thời gian phải ít nhất 30 giây',
      passing_score:
        (passing_score === '' || Number(passing_score) < 0 || Number(passing_score) > 100) &&
        'Điểm đạt phải từ 0 đến 100',
    }),
    save(values) {
      const { max_score, translations } = values
      // The spread has to come first, so that the two converted fields replace the raw ones. A
      // cleared maximum score is an empty string and is sent as 0.
      const body = {
        ...values,
        max_score: max_score || 0,
        translations: stringifyTranslations(translations) ?? {},
      }
      const request = exam ? updateAdminExam(exam.id, body) : createAdminExam(body)
      // The failure is only logged here and then thrown again. Without the throw, the promise
      // would resolve and the failed save would look like a successful one.
      return request.catch((failure: unknown) => {
        console.error('Failed to save exam:', failure)
        throw failure
      })
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: errorText ? () => toast.error(errorText) : undefined,
  })
  const { values, errorsOf } = form

  // The duration is stored in seconds but entered in whole minutes: 1800 is shown as 30, and
  // typing 45 stores 2700. A fraction is cut off, so 1.9 gives 60. A cleared field stores 0, which
  // is shown as an empty field and fails the check for at least 30 seconds.
  return (
    <Form
      onSubmit={form.submit}
      className="space-y-4 rounded-xl border border-line bg-white p-4 md:p-5"
    >
      {hasTitle && (
        <h1 className="text-xl font-bold">
          {exam ? 'Chỉnh sửa bài kiểm tra' : 'Tạo bài kiểm tra mới'}
        </h1>
      )}
      <TextField
        label="Tiêu đề"
        hasRequiredMark
        placeholder="Nhập tiêu đề bài kiểm tra"
        {...form.field('title')}
      />
      <TextArea
        label="Mô tả"
        rows={1}
        placeholder="Nhập mô tả bài kiểm tra"
        {...form.field('description')}
      />
      <TranslationFieldsEditor
        formData={values}
        setFormData={form.setValues}
        fields={[
          { name: 'title', label: 'Tiêu đề', hasRequiredMark: true },
          { name: 'description', label: 'Mô tả', type: 'textarea' },
        ]}
      />
      <LevelSelect
        hasRequiredMark
        value={values.level_id}
        // On purpose not `form.set`: the level's error stays until the next save.
        onChange={(level_id) => form.setValues({ ...values, level_id })}
        error={errorsOf('level_id')?.[0]}
      />
      <div className="grid gap-4 md:grid-cols-3">
        <div>
          <TextField
            label="Thời gian làm bài (phút)"
            type="number"
            min={1}
            value={Math.floor(values.duration / 60) || ''}
            onChange={(minutes) => form.set('duration', 60 * Math.trunc(Number(minutes)) || 0)}
            errors={errorsOf('duration')}
          />
          <p className="mt-1 text-sm text-slate-600">Định dạng: {formatClock(values.duration)}</p>
        </div>
        <TextField
          label="Điểm đạt (%)"
          name="passing_score"
          type="number"
          min={0}
          max={100}
          value={values.passing_score}
          onChange={(score) => form.set('passing_score', score)}
          errors={errorsOf('passing_score')}
        />
        <div>
          <TextField
            // The misspelling is kept on purpose.
            label="Điếm tối đa (0 = không giới hạn)"
            name="max_score"
            type="number"
            min={0}
            value={values.max_score}
            onChange={(score) => form.set('max_score', score)}
            errors={errorsOf('max_score')}
          />
          <p className="mt-1 text-sm text-slate-600">Đặt giá trị 0 để không giới hạn điểm tối đa</p>
        </div>
      </div>
      <CheckboxField label="Hoạt động (hiển thị cho học viên)" {...form.checkbox('is_active')} />
      <CheckboxField label="Xáo trộn thứ tự câu hỏi" {...form.checkbox('is_randomized')} />
      <FormButtons
        onCancel={onCancel}
        save={exam ? 'Cập nhật bài kiểm tra' : 'Tạo bài kiểm tra'}
        saving="Đang lưu..."
        form={form}
      />
    </Form>
  )
}
