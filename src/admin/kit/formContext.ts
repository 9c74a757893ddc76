import { type ReactNode, createContext } from 'react'

/**
 * The load of an edited row. "missing" means that the reloaded list no longer contains the row, because
 * it was deleted or doesn't match the list's filters any more. Each change is a new object, so that
 * effects notice a second failure.
 */
export interface RowLoad {
  status: 'loading' | 'loaded' | 'missing' | 'failed'
}

/** Describes what surrounds a form: a dialog or page, and the list that the form changes. */
interface FormContext {
  /** Says what failed, in the toast about a save that fails after the user has left the form. */
  title?: ReactNode
  /** Whether the form edits an existing record. Saving again then can't create a duplicate. */
  isEdit?: boolean
  /** Whether the form can be closed while it saves, because its request can take minutes. */
  canLeave?: boolean
  /** Called with true when the form starts to save, and with false when it has finished. */
  setSaving?: (isSaving: boolean) => void
  /** Reloads the list. */
  reload?: () => void
  /** The latest loaded version of the edited row. */
  latestRow?: unknown
  /** Whether `latestRow` is also the latest version on the server. */
  rowLoad?: RowLoad
  loadLatestRow?: () => void
  /** The page with the list, if the form has a page of its own. A warning after a lost response links to it. */
  listAddress?: string
}

export const FormContext = createContext<FormContext | undefined>(undefined)
