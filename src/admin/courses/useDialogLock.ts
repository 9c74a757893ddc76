import { use, useEffect } from 'react'
import { FormContext } from '@/admin/kit/formContext'

/**
 * Keeps the surrounding dialog open while a request runs. Forms do this by themselves, so this hook is for
 * dialogs with other buttons that save.
 */
export function useDialogLock(isSaving: boolean) {
  const setSaving = use(FormContext)?.setSaving
  useEffect(() => setSaving?.(isSaving), [isSaving, setSaving])
}
