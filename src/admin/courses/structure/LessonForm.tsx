import { Plus } from 'lucide-react'
import { useReducer } from 'react'
import { useOpening } from '@/admin/kit/opening'
import { RecordDialog } from '@/admin/kit/overlays'
import { FormButtons, Options } from '@/admin/kit/parts'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { AdminLesson } from '@/admin/records/course/types'
import { toFormData } from '@/api/forms'
import type { LessonContentName } from '@/records/course'
import { getLessonContentId, getLessonTarget, isLessonType } from '@/records/lessons'
import { Button } from '@/ui/Button'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { ContentPicker } from './ContentPicker'
import { contentForms, lessonKinds } from './lessonKinds'
import { createCoursePart, updateCoursePart } from './service'

interface LessonFormProps {
  lesson: AdminLesson | undefined
  topicId: number
  /** `contentId` is the id that was sent, because the response may lack the lesson's content. */
  onSaved: (saved: AdminLesson, contentId: string | null) => void
  onCancel: () => void
}

export function LessonForm({ lesson, topicId, onSaved, onCancel }: LessonFormProps) {
  const form = useRecordForm({
    initial: () => ({
      type: lesson?.type ?? '',
      content_id:
        lesson?.type === 'quick' ? null : String((lesson && getLessonContentId(lesson)) ?? ''),
      name: lesson?.name ?? '',
      description: lesson?.description ?? '',
      thumbnail: undefined as File | null | undefined,
      order: String(lesson?.order ?? 0),
      is_active: lesson?.is_active ?? true,
      translations: readTranslationsOrEmpty(lesson?.translations),
    }),
    validate: ({ name, type, order }) => ({
      name: !name.trim() && 'Tên Lesson là bắt buộc',
      type: !type && 'Vui lòng chọn loại bài học',
      order: Number(order) < 0 && 'Thứ tự phải là số dương',
    }),
    async save({ translations, ...values }) {
      const body = toFormData([
        ...Object.entries(values),
        ['translations', stringifyTranslations(translations)],
        ['topic_id', lesson ? null : topicId],
      ])
      const { data } = await (lesson
        ? updateCoursePart('lesson', lesson.id, body)
        : createCoursePart('lesson', body))
      return { saved: data, contentId: values.content_id }
    },
    onSaved: ({ saved, contentId }) => onSaved(saved, contentId),
    onRefused(failure) {
      console.error('Error saving lesson:', failure)
      window.alert('Có lỗi xảy ra khi lưu lesson')
    },
  })
  const { type, content_id } = form.values
  const contentName = isLessonType(type) ? getLessonTarget({ type })?.content : undefined
  const contentLabel = isLessonType(type) ? lessonKinds[type].contentLabel : undefined
  const [contentCreation, openContentCreation] = useOpening<LessonContentName>()
  // A new key remounts the picker, which reloads its list.
  const [pickerKey, reloadPicker] = useReducer((count: number) => count + 1, 0)

  const chooseType = (chosen: string) => {
    form.set('type', chosen)
    form.set('content_id', '')
    if (isLessonType(chosen)) form.set('name', lessonKinds[chosen].name)
  }
  const types = Object.entries(lessonKinds)
    // New translation lessons can't be created, but existing ones keep their type.
    .filter(([value]) => value !== 'translation' || lesson?.type === value)
    .map(([value, { label }]) => ({ value, label }))

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <SelectField
        label="Loại bài học"
        hasRequiredMark
        {...form.field('type')}
        onChange={chooseType}
      >
        <Options of={[{ value: '', label: 'Chọn loại bài học' }, ...types]} />
      </SelectField>
      {contentName && contentLabel && (
        <div className="flex flex-wrap items-end gap-2">
          <div className="min-w-0 grow basis-60">
            <ContentPicker
              key={`${contentName} ${pickerKey}`}
              kind={contentName}
              label={contentLabel}
              value={content_id ?? ''}
              onChange={(id) => form.set('content_id', id)}
            />
          </div>
          <Button look="secondary" onClick={() => openContentCreation(contentName)}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Button>
        </div>
      )}
      <TextField
        label="Tên bài học"
        hasRequiredMark
        placeholder="Nhập tên bài học..."
        {...form.field('name')}
      />
      <TextArea label="Mô tả" placeholder="Nhập mô tả bài học..." {...form.field('description')} />
      <TranslationFieldsEditor
        formData={form.values}
        setFormData={form.setValues}
        fields={[
          { name: 'name', label: 'Tên bài học', required: true },
          { name: 'description', label: 'Mô tả', type: 'textarea' },
        ]}
      />
      <FileField
        label="Ảnh thumbnail"
        kind="image"
        choose="Chọn ảnh"
        remove="Bỏ ảnh đã chọn"
        value={form.values.thumbnail}
        onChange={(file) => form.set('thumbnail', file ?? undefined)}
      />
      {/* `min` is missing on purpose: the browser's message would replace the form's own. */}
      <TextField label="Thứ tự" type="number" {...form.field('order')} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons onCancel={onCancel} save={lesson ? 'Cập nhật' : 'Tạo mới'} form={form} />

      <RecordDialog
        opening={contentCreation}
        reload={reloadPicker}
        title={(content) => contentForms[content].title}
        size="large"
      >
        {({ record, close }) => {
          const { Form: CreateForm, successText } = contentForms[record]
          return (
            <CreateForm
              onCancel={close}
              onSuccess={({ id }) => {
                toast.success(successText)
                close()
                form.set('content_id', String(id))
              }}
              errorText="Có lỗi xảy ra"
            />
          )
        }}
      </RecordDialog>
    </Form>
  )
}
