/*
 * Shows one checklist item as a large checkbox, coloured by its state and with the completion time
 * once it's checked. The row doesn't change the item itself: a press calls `onToggle`, and the new
 * state arrives through `item`. `useNow` supplies the time for `getItemState`, so the colour can
 * change without a press.
 */
import { Check } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { dateLanguage } from '@/i18n'
import type { ChecklistItem } from '@/session/checklists'
import { useAction } from '@/ui/action'
import { createTimeFormatter } from '@/ui/times'
import { useNow } from '@/ui/useNow'
import { type ItemState, getItemState } from './itemState'

/**
 * The `Record` type requires classes for each state, so a new `ItemState` without an entry here
 * doesn't compile.
 */
const stateClasses: Record<ItemState, string> = {
  done: 'border-green-400 bg-green-50',
  overdue: 'border-red-400 bg-red-50',
  today: 'border-blue-400 bg-blue-50',
  plain: 'border-line bg-white',
}

/**
 * `dateLanguage` is called for each time that is formatted, so the language isn't fixed when the
 * module loads.
 */
const formatDateTime = createTimeFormatter((time) => time.toLocaleString(dateLanguage()), '')

interface ChecklistItemRowProps {
  item: ChecklistItem
  onToggle: (id: number) => Promise<void>
}

export function ChecklistItemRow({ item, onToggle }: ChecklistItemRowProps) {
  const { t } = useTranslation()
  const now = useNow()
  // Send one request at a time. If two responses arrived in the wrong order, the row would show the wrong state.
  const [toggle, isToggling] = useAction(() => onToggle(item.id))
  const { is_checked, checked_at, checklist } = item
  // The button is marked as busy instead of being disabled, so it can keep the focus during the
  // request. Its accessible name comes from its content and therefore grows by the completion time
  // when the item is checked.
  return (
    <li className={`rounded-2xl border ${stateClasses[getItemState(item, now)]}`}>
      <button
        type="button"
        role="checkbox"
        aria-checked={is_checked}
        aria-busy={isToggling}
        onClick={toggle}
        className="flex size-full items-center gap-4 rounded-2xl p-4 text-left"
      >
        <span
          className={`flex size-7 shrink-0 items-center justify-center rounded-full border-2 ${is_checked ? 'border-green-700 bg-green-700 text-white' : 'border-field bg-white'} ${isToggling ? 'animate-pulse' : ''}`}
        >
          {is_checked && <Check aria-hidden className="size-4" />}
        </span>
        <span className="wrap-anywhere">
          <span className="block font-medium">{checklist?.title}</span>
          {is_checked && checked_at && (
            <span className="block text-sm text-slate-600">
              {t('standardPages:checklist.completedAt')} {formatDateTime(checked_at)}
            </span>
          )}
        </span>
      </button>
    </li>
  )
}
