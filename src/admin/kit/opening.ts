import { useCallback, useRef, useState } from 'react'
import { toSpliced } from '@/ui/toSpliced'
import type { WithId } from './editableList'

export interface Opening<T> {
  /**
   * Changes with each opening. Use this as the form's `key`, so that the form starts with the new
   * record's values.
   */
  key: number
  record: T
  /** Closes the dialog or form. Does nothing if it has been opened again since then. */
  close: () => void
  /**
   * True while the form of an `EditPlace` saves. During this time, `useOpening` opens no other record: its
   * form could start with the values from before the save.
   */
  isSaving: boolean
  setSaving: (isSaving: boolean) => void
}

/**
 * Returns the state of an open dialog or form, which is null while it is closed, and a function
 * that opens it for a record.
 */
export function useOpening<T>(): [Opening<T> | null, (record: T) => void] {
  const [opening, setOpening] = useState<Opening<T> | null>(null)
  const lastKey = useRef(0)
  const open = useCallback((record: T) => {
    const key = (lastKey.current += 1)
    const close = () => setOpening((current) => (current?.key === key ? null : current))
    const setSaving = (isSaving: boolean) =>
      setOpening((current) =>
        current?.key === key && current.isSaving !== isSaving ? { ...current, isSaving } : current,
      )
    const newOpening = { key, record, close, setSaving, isSaving: false }
    setOpening((current) => (current?.isSaving ? current : newOpening)) // a saving form stays open
  }, [])
  return [opening, open]
}

/**
 * For a list in which a form replaces the edited row. Keeps this row in its place if somebody else
 * deletes it: without the row, the form would disappear with the typed text.
 */
export function useRowsWithForm<Row extends WithId>(
  rows: Row[],
  opening: Opening<Row | null | undefined> | null,
) {
  const editedRow = opening?.record
  const [lastPlace, setLastPlace] = useState(0)
  const place = editedRow ? rows.findIndex(({ id }) => id === editedRow.id) : -1
  if (place >= 0 && place !== lastPlace) setLastPlace(place)
  return editedRow && place < 0 ? toSpliced(rows, lastPlace, 0, editedRow) : rows
}

const waitingAlerts = new Set<string>()

/**
 * Shows an alert after a dialog has closed. An alert stops the page from rendering, so the dialog would
 * otherwise stay visible behind the alert and still say that its request is running. If two dialogs have waited
 * for the same request, the alert appears only once.
 */
export function alertAfterClosing(text: string) {
  if (waitingAlerts.has(text)) return
  waitingAlerts.add(text)
  setTimeout(() => {
    waitingAlerts.delete(text)
    window.alert(text)
  }, 50)
}
