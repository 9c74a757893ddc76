import { useState } from 'react'

/**
 * What a form changes about a record that others change too, perhaps the same person on another device. It holds
 * only what was touched here: the rest follows the newest record, and is never written back as it was.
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
