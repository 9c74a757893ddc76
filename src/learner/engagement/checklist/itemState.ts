import { endOfDay, isSameDay, parseISO } from 'date-fns'
import type { ChecklistItem } from '@/session/checklists'

/** Matches dates without a time, which servers may write as midnight in any time zone. */
const dateWithoutTime = /^\d{4}-\d\d-\d\d([T ]00:00(:00(\.0+)?)?(Z|[+-][\d:]+)?)?$/

export type ItemState = 'done' | 'overdue' | 'today' | 'plain'

export function getItemState(
  { is_checked, date }: Pick<ChecklistItem, 'is_checked' | 'date'>,
  now: Date,
): ItemState {
  if (is_checked) return 'done'
  if (!date) return 'plain'
  const due = dateWithoutTime.test(date) ? endOfDay(parseISO(date.slice(0, 10))) : parseISO(date)
  if (due < now) return 'overdue'
  return isSameDay(due, now) ? 'today' : 'plain'
}
