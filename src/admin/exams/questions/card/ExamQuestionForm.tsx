import { FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { serverMessage } from '@/api/request'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { needsOptions, findOptionsError } from '../options/optionRules'
import { GapAnswer } from '../GapAnswer'
import { QuestionFileFields } from '../QuestionFileFields'
import { createAdminExamQuestion, updateAdminExamQuestion } from '../service'
import { type AdminExamQuestion, getQuestionTypeOptions } from '../types'

interface ExamQuestionFormProps {
  examId: string
  question: AdminExamQuestion | undefined
  onCancel: () => void
  onSaved: (question: AdminExamQuestion) => void
}

/** The form in the question dialog. It has no fields for options: they are edited on the question's card. */
export function ExamQuestionForm({ examId, question, onCancel, onSaved }: ExamQuestionFormProps) {
  const form = useRecordForm({
    initial: () => ({
      type: (question?.type ?? '') as string,
      content: question?.content ?? '',
      image: undefined as File | undefined,
      audio: undefined as File | undefined,
      points: String(question?.points || 1),
      order: String(question?.order ?? 0),
    }),
    validate: ({ type, content }) => ({
      type: !type && 'Vui lòng chọn loại câu hỏi',
      content: !content.trim() && 'Vui lòng nhập nội dung câu hỏi',
      options:
        question &&
        findOptionsError(type, question.options ?? [], {
          tooFew: 'Cần ít nhất 2 lựa chọn',
          noneCorrect: 'Cần ít nhất 1 đáp án đúng',
        }),
    }),
    save(values) {
      const fields = {
        ...values,
        sentence_id: question?.sentence_id,
        metadata: JSON.stringify(question?.metadata ?? {}),
        // Sent only with a new question. The server would replace the options of an existing one, which
        // somebody may be editing on the question's card.
        options: !question && needsOptions(values.type) ? '[]' : undefined,
      }
      const body = toFormData(Object.entries(fields).filter(([, value]) => value !== ''))
      return question
        ? updateAdminExamQuestion(examId, question.id, body)
        : createAdminExamQuestion(examId, body)
    },
    onSaved: ({ data }) => onSaved(data),
    onRefused(failure) {
      console.error('Failed to save question:', failure)
      return serverMessage(failure) ?? 'Failed to save question. Please try again later.'
    },
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <SelectField label="Loại câu hỏi" hasRequiredMark required {...form.field('type')}>
        <option value="">Chọn loại câu hỏi</option>
        <Options of={getQuestionTypeOptions('list')} />
      </SelectField>
      <div>
        <TextArea
          label="Nội dung câu hỏi"
          hasRequiredMark
          required
          placeholder="Nhập nội dung câu hỏi"
          {...form.field('content')}
        />
        <GapAnswer
          {...form.values}
          metadata={question?.metadata}
          options={question?.options ?? []}
        />
      </div>
      <div className="grid grid-cols-2 gap-4">
        <TextField label="Điểm" type="number" min={1} {...form.field('points')} />
        <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
      </div>
      <QuestionFileFields
        question={question}
        values={form.values}
        onChange={form.set}
        labels={{
          image: { label: 'Hình ảnh', choose: 'Chọn ảnh' },
          audio: { label: 'Âm thanh', choose: 'Chọn âm thanh' },
        }}
        remove="Xóa"
      />
      <FormButtons
        onCancel={onCancel}
        save={question ? 'Cập nhật' : 'Tạo câu hỏi'}
        saving="Đang lưu..."
        form={form}
      />
    </Form>
  )
}
