import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningVocabulary } from '@/admin/records/listening/types'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { parseOrder, formatOrder, createSavingToasts } from '../forms'
import { createAdminListeningVocabulary, updateAdminListeningVocabulary } from './service'
import { WordField } from './WordField'

interface ListeningVocabularyFormProps {
  exerciseId: number | string
  /** The word to edit, as stored in the exercise. Undefined for a new word. */
  exerciseWord: ListeningVocabulary | undefined
  /** Whether the form is shown on the exercise's page, above the list of words. */
  isQuick?: boolean
  onSaved: (sent: Partial<ListeningVocabulary>) => void
  onCancel: () => void
}

/** Adds a word to an exercise, or edits its order and context there. */
export function ListeningVocabularyForm({
  exerciseId,
  exerciseWord,
  isQuick = false,
  onSaved,
  onCancel,
}: ListeningVocabularyFormProps) {
  const form = useRecordForm({
    initial: () => ({
      vocabulary_id: String(exerciseWord?.vocabulary_id ?? ''),
      order: formatOrder(exerciseWord?.order),
      context: exerciseWord?.context ?? '',
      vocabulary: exerciseWord?.vocabulary,
    }),
    validate: ({ vocabulary_id }) => ({ vocabulary_id: !vocabulary_id && 'Từ vựng là bắt buộc' }),
    async save({ order, vocabulary, ...values }) {
      const body = { listening_exercise_id: exerciseId, ...values, order: parseOrder(order) }
      await (exerciseWord
        ? updateAdminListeningVocabulary(exerciseWord.id, body)
        : createAdminListeningVocabulary(body))
      const { vocabulary_id, context } = values
      return { vocabulary_id: Number(vocabulary_id), order: body.order, context, vocabulary }
    },
    ...createSavingToasts('Từ vựng', exerciseWord ? 'cập nhật' : 'thêm', onSaved),
  })
  return (
    <Form takesFocus={isQuick} onSubmit={form.submit} className="space-y-4">
      <WordField
        {...form.field('vocabulary_id')}
        chosenWord={form.values.vocabulary}
        onChange={(word) => {
          form.set('vocabulary_id', String(word?.id ?? ''))
          form.set('vocabulary', word)
        }}
        searchesWhileTyping={isQuick}
      />
      <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
      <TextArea
        label="Ngữ cảnh"
        placeholder="Cung cấp ngữ cảnh về cách từ vựng này được sử dụng trong bài tập nghe"
        {...form.field('context')}
      />
      <FormButtons
        onCancel={onCancel}
        save={exerciseWord ? 'Cập nhật từ vựng' : 'Thêm từ vựng'}
        form={form}
      />
    </Form>
  )
}
