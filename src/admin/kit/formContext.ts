import { type ReactNode, createContext, use, useEffect } from 'react'

/** Describes what surrounds a form: a dialog or page, and the list that the form changes. */
interface FormContext {
  /** The form's title, also for the toast about a save that fails after the user has left the form. */
  title?: ReactNode
  /** Whether the form edits an existing record. Saving again then can't create a duplicate. */
  isEdit?: boolean
  /** Whether the form can be closed while it saves, because its request can take minutes. */
  canLeave?: boolean
  /** Called with true when the form starts to save, and with false when it has finished. */
  setSaving?: (isSaving: boolean) => void
  /** Whether a request keeps the surrounding dialog open. */
  isLocked?: boolean
  reload?: () => void
  /** The newest version of the edited row that has been loaded. */
  latestRow?: unknown
  /**
   * Loads the latest version of the edited row. The promise resolves when the form has rendered this version, or
   * after 5 seconds. If the form has no version that was loaded since it opened, the promise resolves to a text
   * that says why.
   */
  loadLatestRow?: () => Promise<string | undefined>
  /** Whether the row was loaded for this form. The form then doesn't load it again when it opens. */
  wasJustLoaded?: boolean
  /** Address of the list, if the form has its own page. The warning after a lost response links to it. */
  listAddress?: string
}

export const FormContext = createContext<FormContext | undefined>(undefined)

/**
 * Keeps the surrounding dialog open while a request runs. `useRecordForm` calls this hook, so only dialogs with
 * other buttons that save need it. Returns whether the dialog is locked, also by a form in it, for its own close
 * button.
 */
export function useDialogLock(isSaving: boolean) {
  const { setSaving, isLocked = false } = use(FormContext) ?? {}
  useEffect(() => {
    if (!isSaving) return undefined
    setSaving?.(true)
    return () => setSaving?.(false)
  }, [isSaving, setSaving])
  return isLocked
}
