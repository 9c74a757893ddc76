/*
 * Lists an exercise's vocabulary entries and offers two ways to add or edit them: a quick form on
 * this tab, or a link to a separate page. The quick form opens above the table through editing,
 * with the row's record for an edit and with undefined for a new entry. Saving goes through
 * EditPlace, which is given wordList, while deleting is handed to the parent. The table shows the
 * parent's exerciseWords and keeps no copy.
 */
import { Plus, SquarePen, Trash2, Zap } from 'lucide-react'
import { Link } from 'react-router'
import { adminAddressOf } from '@/admin/addresses'
import type { EditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { EditPlace } from '@/admin/kit/overlays'
import type { ListeningVocabulary } from '@/admin/records/listening/types'
import { Button, IconButton, IconLink, buttonClass } from '@/ui/Button'
import { ListeningVocabularyForm } from '../ListeningVocabularyForm'

interface VocabulariesTabProps {
  exerciseId: number
  exerciseWords: ListeningVocabulary[]
  wordList: EditableList<ListeningVocabulary>
  /**
   * Called with the row's entry. This tab neither asks for confirmation nor removes the row
   * itself.
   */
  onDelete: (exerciseWord: ListeningVocabulary) => void
}

export function VocabulariesTab({
  exerciseId,
  exerciseWords,
  wordList,
  onDelete,
}: VocabulariesTabProps) {
  // No opening means that the quick form is closed. An opening whose record is undefined is the
  // add form, which is why the title and the form below look at record and not at editing.
  const [editing, edit] = useOpening<ListeningVocabulary | undefined>()

  // Built anew on each render, so the cells read the current editing value for their disabled
  // buttons. If this is ever memoized, editing has to be among the dependencies. The word and its
  // meaning come from the nested vocabulary, which may be missing, and then "N/A" is shown.
  const columns: Column<ListeningVocabulary>[] = [
    { header: 'Order', cell: ({ order }) => order },
    { header: 'Word', cell: ({ vocabulary }) => vocabulary?.word ?? 'N/A' },
    { header: 'Meaning', cell: ({ vocabulary }) => vocabulary?.word_vn ?? 'N/A' },
    { header: 'Context', cell: ({ context }) => context || '-' },
    {
      header: 'Actions',
      align: 'right',
      // The two buttons are blocked for different reasons. Quick edit is disabled in every row
      // during a save, so that the form in use is not replaced. Delete is disabled just in the row
      // whose record is open in the quick form, so that the entry is not deleted from under it;
      // while a new entry is being added there is no record id, and no row is blocked.
      cell: (row) => (
        <>
          <IconButton
            icon={Zap}
            label="Sửa nhanh"
            disabled={editing?.isSaving}
            onClick={() => edit(row)}
          />
          <IconLink
            icon={SquarePen}
            label="Sửa"
            to={adminAddressOf('listeningVocabularyEdit', { exerciseId, vocabularyId: row.id })}
          />
          <IconButton
            icon={Trash2}
            label="Xóa"
            disabled={row.id === editing?.record?.id}
            onClick={() => onDelete(row)}
          />
        </>
      ),
    },
  ]
  return (
    <>
      <div className="mb-4 flex flex-wrap items-center gap-2">
        <h2 className="grow text-lg font-semibold">Vocabularies</h2>
        <Button look="secondary" disabled={editing?.isSaving} onClick={() => edit(undefined)}>
          <Zap aria-hidden className="size-5" /> Thêm nhanh
        </Button>
        <Link
          to={adminAddressOf('listeningVocabularyCreate', { exerciseId })}
          className={buttonClass()}
        >
          <Plus aria-hidden className="size-5" /> Thêm từ vựng
        </Link>
      </div>
      <EditPlace opening={editing} list={wordList}>
        {({ record, close, onSaved }) => (
          <section className="mb-4 rounded-xl border border-line bg-slate-50 p-4">
            <h3 className="mb-3 font-semibold">
              {record ? 'Chỉnh sửa từ vựng' : 'Thêm nhanh từ vựng'}
            </h3>
            <ListeningVocabularyForm
              exerciseId={exerciseId}
              exerciseWord={record}
              isQuick
              onSaved={onSaved}
              onCancel={close}
            />
          </section>
        )}
      </EditPlace>
      <DataTable
        label="Vocabularies"
        columns={columns}
        rows={exerciseWords}
        empty="No vocabularies added yet."
      />
    </>
  )
}
