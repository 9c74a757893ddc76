import { useState } from 'react'

/**
 * Keeps only the fields that the user has edited. The other fields follow the latest record, so
 * that saving doesn't undo changes that were made on another device.
 */
export function useEditedFields<Values extends object>(latestValues: Values) {
  const [changes, setChanges] = useState<Partial<Values>>({})
  return {
    values: { ...latestValues, ...changes },
    changes,
    change: (editedFields: Partial<Values>) => setChanges((old) => ({ ...old, ...editedFields })),
    forget: () => setChanges({}),
  }
}
