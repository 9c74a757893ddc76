import { useState } from 'react'

/**
 * What a form changes about a record that others change too, perhaps the same person on another device. It holds
 * only what was touched here: the rest follows the newest record, and is never written back as it was.
 */
export function useEditedFields<Values extends object>(newest: Values) {
  const [changes, setChanges] = useState<Partial<Values>>({})
  return {
    values: { ...newest, ...changes },
    changes,
    change: (more: Partial<Values>) => setChanges((old) => ({ ...old, ...more })),
    forget: () => setChanges({}),
  }
}
