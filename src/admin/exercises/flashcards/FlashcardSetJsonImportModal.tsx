import type { ReloadableList } from '@/admin/kit/editableList'
import type { Opening } from '@/admin/kit/opening'
import { JsonImportDialog } from '@/admin/kit/JsonImportDialog'
import { importFlashcardSets } from './service'

interface FlashcardSetJsonImportModalProps {
  opening: Opening<unknown> | null
  list: ReloadableList
}

export const FlashcardSetJsonImportModal = ({
  opening,
  list,
}: FlashcardSetJsonImportModalProps) => (
  <JsonImportDialog
    opening={opening}
    title="Import FlashCard từ JSON"
    format="File JSON phải chứa mảng các object bộ thẻ ghi nhớ với các trường như name, description, level, topic, vocabularies, v.v."
    sample="sample-flash-card.json"
    upload={async (file) => {
      const { imported_count } = await importFlashcardSets(file)
      return `Import thành công! Đã import ${imported_count ?? 0} flashcards.`
    }}
    list={list}
  />
)
