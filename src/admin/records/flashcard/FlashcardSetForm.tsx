/*
 * Shows the form that creates a flashcard set or edits a stored one, which is loaded before the
 * fields appear. The values hold two card lists, one for words and one for sentences, and the
 * chosen type decides which of them `CardsEditor` shows and changes. The search for new cards is
 * kept here, next to the values, because the type select and the save button depend on it too. On
 * saving, everything is packed into one form body for the create or the update request.
 */
import { FileField } from '@/ui/FileField'
import { FormButtons } from '@/admin/kit/parts'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { toFormData } from '@/api/forms'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { type Card, toCards, stringifyCards } from './cards'
import { CardsEditor } from './CardsEditor'
import { createAdminFlashcardSet, fetchAdminFlashcardSet, updateAdminFlashcardSet } from './service'
import type { AdminFlashcardSet, FlashcardSetType } from './types'
import { useLanguageBankSearch } from './useLanguageBankSearch'

interface FormProps {
  onSuccess: (set: AdminFlashcardSet) => void
  /** A toast shows this text after a failed save. */
  errorText: string
  onCancel: () => void
}

interface FlashcardSetFormProps extends FormProps {
  /**
   * Null or undefined means a new set.
   */
  id?: number | string | null
}

export const FlashcardSetForm = ({ id, ...formProps }: FlashcardSetFormProps) =>
  id == null ? (
    <Fields {...formProps} />
  ) : (
    <StoredRecord
      id={id}
      load={fetchAdminFlashcardSet}
      errorText="Không thể tải thông tin bộ thẻ ghi nhớ"
    >
      {(set) => <Fields set={set} {...formProps} />}
    </StoredRecord>
  )

function Fields({ set, onSuccess, errorText, onCancel }: FormProps & { set?: AdminFlashcardSet }) {
  const form = useRecordForm({
    initial: () => ({
      name: set?.name ?? '',
      description: set?.description ?? '',
      type: set?.type ?? 'vocabulary',
      thumbnail: undefined as File | null | undefined,
      is_active: Boolean(set?.is_active ?? true),
      translations: readTranslationsOrEmpty(set?.translations),
      cards: toCards(set),
    }),
    // The range of the card orders is not checked here. It is left to the `min` of the number
    // fields.
    validate: ({ name }) => ({ name: !name && 'Tên bộ thẻ là bắt buộc' }),
    save(values) {
      /** For an existing set, send an empty list, too. Without a list, the server keeps the old cards. */
      const serializeCards = (cards: Card[]) => (set || cards.length ? stringifyCards(cards) : null)
      // The form has no inputs for the lesson, the thumbnail's file id and the order of the set,
      // so an update sends the stored values back. A newly chosen thumbnail file takes precedence
      // over the stored thumbnail. Both card lists are sent whatever the type is, so that after a
      // change of type the server also learns that the old list is empty.
      const body = toFormData([
        ['lesson_id', set && (set.lesson_id ?? '')],
        ['name', values.name],
        ['description', values.description],
        ['type', values.type],
        ['thumbnail', values.thumbnail ?? (set?.thumbnail || null)],
        ['thumbnail_file_id', set?.thumbnail_file_id ?? ''],
        ['order', set?.order ?? 0],
        ['is_active', values.is_active],
        ['translations', stringifyTranslations(values.translations)],
        ['vocabularies', serializeCards(values.cards.vocabulary)],
        ['sentences', serializeCards(values.cards.sentence)],
      ])
      return set ? updateAdminFlashcardSet(set.id, body) : createAdminFlashcardSet(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: () => toast.error(errorText),
    failureTitle: errorText,
  })
  const { type, cards } = form.values
  // Follows the type, so the search switches between words and sentences together with the editor.
  const bank = useLanguageBankSearch(type)

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Tên Bộ Thẻ" hasRequiredMark {...form.field('name')} />
      <TextArea label="Mô Tả" {...form.field('description')} />
      <TranslationFieldsEditor
        formData={form.values}
        setFormData={form.setValues}
        fields={[
          { name: 'name', label: 'Tên Bộ Thẻ', hasRequiredMark: true },
          { name: 'description', label: 'Mô Tả', type: 'textarea' },
        ]}
      />
      <SelectField
        label="Loại Flashcard"
        hasRequiredMark
        value={type}
        onChange={(chosen) => {
          // The cast holds because the two options below have exactly the values of the type.
          form.set('type', chosen as FlashcardSetType)
          // Cards chosen for one type don't carry over to the other. Even switching back and forth
          // starts with empty lists, and saving a stored set then removes its old cards.
          form.set('cards', { vocabulary: [], sentence: [] })
          // Otherwise a text typed to find words would go on filtering the sentences.
          bank.setText('')
        }}
      >
        <option value="vocabulary">Từ vựng</option>
        <option value="sentence">Câu</option>
      </SelectField>
      <FileField
        label="Hình thu nhỏ"
        kind="image"
        choose="Chọn ảnh"
        alt="Xem trước hình thu nhỏ"
        value={form.values.thumbnail}
        onChange={(thumbnail) => form.set('thumbnail', thumbnail)}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <CardsEditor
        type={type}
        cards={cards[type]}
        onChange={(changedCards) => form.set('cards', { ...cards, [type]: changedCards })}
        bank={bank}
      />
      <FormButtons onCancel={onCancel} save="Gửi" form={form} disabled={bank.loading} />
    </Form>
  )
}
