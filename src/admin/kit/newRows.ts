const newRows = new WeakSet<object>()

/** Remembers that a form has just added this row at the end of a list. */
export const markAsNew = (row: object) => newRows.add(row)

/**
 * Returns a `ref` for the element of a row. The page scrolls to the row if it is new. Use this only for rows that the user
 * fills next. Other lists show a toast instead, so that the button for the next row stays in its place.
 */
export const scrollIfNew = (row: object) => (element: HTMLElement | null) => {
  if (!element || !newRows.delete(row)) return
  // Some browsers return to the previous position after the form's dialog has closed.
  setTimeout(() => element.scrollIntoView({ block: 'nearest' }))
}
