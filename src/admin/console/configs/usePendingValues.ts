import { useState } from 'react'

/** Stores edited but unsaved values by row id. A row with such a value shows its edit field. */
export function usePendingValues() {
  const [values, setValues] = useState<ReadonlyMap<number, unknown>>(new Map())
  return {
    isEdited: ({ id }: { id: number }) => values.has(id),
    /** Returns the edited value if there is one, even if it is empty, or else the stored value. */
    valueOf: ({ id, value }: { id: number; value: unknown }) =>
      values.has(id) ? values.get(id) : value,
    set: (id: number, value: unknown) => setValues((old) => new Map(old).set(id, value)),
    drop: (ids: number[]) =>
      setValues((old) => new Map([...old].filter(([id]) => !ids.includes(id)))),
  }
}
