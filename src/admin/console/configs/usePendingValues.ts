import { useState } from 'react'

/** Remembers which rows are being edited, and the values that were typed so far. */
export function usePendingValues() {
  const [edits, setEdits] = useState<ReadonlyMap<number, { value?: unknown }>>(new Map())
  return {
    isEdited: ({ id }: { id: number }) => edits.has(id),
    /** Returns the typed value if there is one, even if it is empty, or else the stored value. */
    valueOf: ({ id, value }: { id: number; value: unknown }) => ({ value, ...edits.get(id) }).value,
    /** Shows the edit field of a row. */
    start: (id: number) => setEdits((old) => new Map(old).set(id, {})),
    set: (id: number, value: unknown) => setEdits((old) => new Map(old).set(id, { value })),
    drop: (ids: number[]) =>
      setEdits((old) => new Map([...old].filter(([id]) => !ids.includes(id)))),
  }
}
