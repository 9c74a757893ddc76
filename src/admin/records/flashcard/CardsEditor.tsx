/*
 * Lets an admin pick the words or sentences of a flashcard set. The component holds no cards
 * itself: adding, editing and removing each build a new array and pass it to `onChange`, and the
 * parent returns it as `cards`. The list of items to choose from comes from `bank`, the search
 * state that the parent owns as well. An item that is created in the dialog reaches the list
 * through a reload of that search.
 */
import { Check, Plus, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useOpening } from '@/admin/kit/opening'
import { RecordDialog } from '@/admin/kit/overlays'
import { Button, IconButton } from '@/ui/Button'
import { TextField } from '@/ui/fields'
import { KeepHeight } from '@/ui/KeepHeight'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { SentenceForm } from '../sentence/SentenceForm'
import { VocabularyForm } from '../vocabulary/VocabularyForm'
import { type BankItem, type Card, sortCards } from './cards'
import type { FlashcardSetType } from './types'
import type { useLanguageBankSearch } from './useLanguageBankSearch'

/**
 * The lower-case name goes into the middle of a sentence, the capitalized one starts a toast, and
 * the title is used in headings and in the title of the dialog.
 */
const namesByType = {
  vocabulary: { lowerCaseName: 'từ vựng', capitalizedName: 'Từ vựng', title: 'Từ Vựng' },
  sentence: { lowerCaseName: 'câu', capitalizedName: 'Câu', title: 'Câu' },
}

interface CardsEditorProps {
  type: FlashcardSetType
  /**
   * The cards of the current type only. They may be in any order, because they are sorted when
   * they are shown.
   */
  cards: Card[]
  /**
   * Gets the complete new list, not just the changed card.
   */
  onChange: (cards: Card[]) => void
  /**
   * Belongs to the parent, which also clears the search text when the type changes and blocks
   * saving during a search.
   */
  bank: ReturnType<typeof useLanguageBankSearch>
}

/**
 * Edits the cards of a set. The left side lists words or sentences to add, the right side lists the
 * chosen ones.
 */
export function CardsEditor({ type, cards, onChange, bank }: CardsEditorProps) {
  const { lowerCaseName, capitalizedName, title } = namesByType[type]
  // The dialog needs no data to open, so null stands in for the record.
  const [createDialog, openCreateDialog] = useOpening<null>()

  // Compares ids, because a card is a copy of its item with more fields and is never the same
  // object.
  const isAdded = (item: BankItem) => cards.some(({ id }) => id === item.id)
  const add = (item: BankItem) => {
    // The button stays clickable after an item was added, so this check is what prevents
    // duplicates. It also keeps the ids unique, which serve as React keys in the list of chosen
    // cards.
    if (isAdded(item)) {
      toast.warning(`${capitalizedName} này đã được thêm vào bộ thẻ`)
      return
    }
    // A new card goes to the end: with two cards present, it gets the order "3". The order is a
    // string because a text field edits it, and the field can then be empty for a while.
    onChange([...cards, { ...item, order: String(cards.length + 1), context: '' }])
  }
  // Finds the card by object identity, as the remove button does. Both therefore need `sortCards`
  // to return the same card objects as in `cards`, not copies. The other cards are passed on
  // unchanged.
  const change = (card: Card, changes: Partial<Card>) =>
    onChange(cards.map((other) => (other === card ? { ...card, ...changes } : other)))
  // Takes the `close` function of the open dialog and returns the handler for its form. The new
  // item is not added to the set. The reload only brings it into the search results if it matches
  // the current search, and the admin still has to add it there.
  const createSuccessHandler = (close: () => void) => () => {
    close()
    bank.reload()
    toast.success(`${capitalizedName} đã được tạo thành công!`)
  }

  return (
    <section className="rounded-xl border border-line p-4">
      <h2 className="mb-3 text-lg font-semibold">Từ Vựng</h2>
      <div className="grid gap-6 lg:grid-cols-2">
        <div className="min-w-0">
          <div className="mb-2 flex items-center justify-between gap-3">
            <h3 className="font-semibold">Thêm {title}</h3>
            <Button look="secondary" onClick={() => openCreateDialog(null)}>
              <Plus aria-hidden className="size-5" /> Tạo mới
            </Button>
          </div>
          <TextField
            label={`Tìm kiếm ${lowerCaseName}`}
            type="search"
            placeholder={`Tìm kiếm ${lowerCaseName}...`}
            value={bank.text}
            onChange={bank.setText}
            // Keep the Enter key from saving the unfinished set.
            onKeyDown={(event) => event.key === 'Enter' && event.preventDefault()}
          />
          <div className="mt-3 max-h-96 overflow-y-auto">
            <KeepHeight while={bank.loading}>
              <IfLoadFailed of={bank}>Không thể tải danh sách {lowerCaseName}</IfLoadFailed>
              {bank.loading && !bank.failure ? (
                <Loading label="Đang tìm kiếm..." className="py-8" />
              ) : (
                <List
                  empty={
                    !bank.failure &&
                    (bank.text.trim()
                      ? `Không tìm thấy ${lowerCaseName} nào phù hợp`
                      : `Không có ${lowerCaseName} nào`)
                  }
                >
                  {bank.items.map((item) => (
                    <li key={item.id} className="relative flex items-center gap-3 py-2">
                      <Texts name={item.name} below={item.meaning || item.translation} />
                      <Button
                        look="secondary"
                        aria-label={`Thêm ${item.name}`}
                        className="relative"
                        onClick={() => add(item)}
                      >
                        {/* The hidden text keeps the button's width. */}
                        <span className={isAdded(item) ? 'invisible' : ''}>Thêm</span>
                        {isAdded(item) && <Check aria-hidden className="absolute size-5" />}
                      </Button>
                      <span role="status" className="sr-only">
                        {isAdded(item) && 'Đã thêm'}
                      </span>
                    </li>
                  ))}
                </List>
              )}
            </KeepHeight>
          </div>
        </div>

        <div className="min-w-0">
          <h3 className="mb-2 font-semibold">{title} Đã Chọn</h3>
          <KeepHeight while={false}>
            <List empty={`Chưa có ${lowerCaseName} nào được chọn`}>
              {sortCards(cards).map((card) => (
                <li key={card.id} aria-label={card.name} className="py-3">
                  <div className="flex items-center gap-3">
                    <Texts name={card.name} below={card.translation} />
                    <IconButton
                      icon={Trash2}
                      label="Xóa"
                      onClick={() => onChange(cards.filter((other) => other !== card))}
                    />
                  </div>
                  <div className="mt-2 flex gap-3">
                    <TextField
                      label="Thứ tự"
                      type="number"
                      min={1}
                      step="any"
                      className="w-20 shrink-0"
                      value={card.order}
                      onChange={(order) => change(card, { order })}
                    />
                    <TextField
                      label="Ngữ cảnh"
                      className="min-w-0 grow"
                      placeholder={`Thêm ngữ cảnh cho ${lowerCaseName} (tùy chọn)`}
                      value={card.context}
                      onChange={(context) => change(card, { context })}
                    />
                  </div>
                </li>
              ))}
            </List>
          </KeepHeight>
        </div>
      </div>

      <RecordDialog opening={createDialog} reload={bank.reload} title={`Tạo ${title} Mới`}>
        {({ close }) =>
          type === 'vocabulary' ? (
            <VocabularyForm
              vocabulary={undefined}
              onClose={close}
              onSuccess={createSuccessHandler(close)}
            />
          ) : (
            <SentenceForm sentence={undefined} onSuccess={createSuccessHandler(close)} />
          )
        }
      </RecordDialog>
    </section>
  )
}

/**
 * Needs its children as an array, as `map` returns them, because an empty array is what selects
 * the `empty` text. After a failed search, the caller passes false for `empty`, so no claim that
 * nothing was found appears beside the error message.
 */
const List = ({ empty, children }: { empty: ReactNode; children: ReactNode[] }) =>
  children.length ? (
    <ul className="divide-y divide-line">{children}</ul>
  ) : (
    <p className="py-6 text-center text-slate-600">{empty}</p>
  )

/**
 * The second line may be missing, as not every item has a translation or meaning. `min-w-0` lets
 * the text shrink inside the flex row, so that long words break instead of pushing the buttons
 * out.
 */
const Texts = ({ name, below }: { name: string; below?: string | null }) => (
  <div className="min-w-0 grow break-words">
    <p className="font-medium">{name}</p>
    <p className="text-sm text-slate-600">{below}</p>
  </div>
)
