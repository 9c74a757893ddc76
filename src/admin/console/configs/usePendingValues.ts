import { useState } from 'react'

/** Values that were edited in their rows and not saved yet, by the row's id. A row with one is being edited. */
export function usePendingValues() {
  const [values, setValues] = useState<ReadonlyMap<number, unknown>>(new Map())
  return {
    isEdited: ({ id }: { id: number }) => values.has(id),
    /** The edited value, whatever it is, else the stored one. */
    valueOf: ({ id, value }: { id: number; value: unknown }) =>
      values.has(id) ? values.get(id) : value,
    set: (id: number, value: unknown) => setValues((old) => new Map(old).set(id, value)),
    drop: (ids: number[]) =>
      setValues((old) => new Map([...old].filter(([id]) => !ids.includes(id)))),
  }
}
