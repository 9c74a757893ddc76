import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningVocabulary } from '@/admin/records/listening/types'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { orderOf, orderText, savingToasts } from '../forms'
import { createAdminListeningVocabulary, updateAdminListeningVocabulary } from './service'
import { WordField } from './WordField'

interface ListeningVocabularyFormProps {
  exerciseId: number | string
  /** None to add a word. */
  link?: ListeningVocabulary
  /** Within the exercise's own page, beside the list. */
  isQuick?: boolean
  onSaved: (sent: Partial<ListeningVocabulary>) => void
  onCancel: () => void
}

/** Links a word to an exercise, with its place in the list and how the exercise uses it. */
export function ListeningVocabularyForm({
  exerciseId,
  link,
  isQuick = false,
  onSaved,
  onCancel,
}: ListeningVocabularyFormProps) {
  const form = useRecordForm({
    initial: () => ({
      vocabulary_id: String(link?.vocabulary_id ?? ''),
      order: orderText(link?.order),
      context: link?.context ?? '',
      vocabulary: link?.vocabulary,
    }),
    validate: ({ vocabulary_id }) => ({ vocabulary_id: !vocabulary_id && 'Từ vựng là bắt buộc' }),
    async save({ order, vocabulary, ...values }) {
      const body = { listening_exercise_id: exerciseId, ...values, order: orderOf(order) }
      await (link
        ? updateAdminListeningVocabulary(link.id, body)
        : createAdminListeningVocabulary(body))
      const { vocabulary_id, context } = values
      return { vocabulary_id: Number(vocabulary_id), order: body.order, context, vocabulary }
    },
    ...savingToasts('Từ vựng', link ? 'cập nhật' : 'thêm', onSaved),
  })
  return (
    <Form takesFocus={isQuick} onSubmit={form.submit} className="space-y-4">
      <WordField
        {...form.field('vocabulary_id')}
        chosen={form.values.vocabulary}
        onChange={(word) => {
          form.set('vocabulary_id', String(word?.id ?? ''))
          form.set('vocabulary', word)
        }}
        isQuick={isQuick}
      />
      <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
      <TextArea
        label="Ngữ cảnh"
        placeholder="Cung cấp ngữ cảnh về cách từ vựng này được sử dụng trong bài tập nghe"
        {...form.field('context')}
      />
      <FormButtons
        onCancel={onCancel}
        save={link ? 'Cập nhật từ vựng' : 'Thêm từ vựng'}
        form={form}
      />
    </Form>
  )
}
