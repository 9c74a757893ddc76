import { useRef } from 'react'
import type { EditableRows } from '@/admin/kit/actions'

/** The functions that the list in a tab gives to the page through `reloadRef`. */
export type ReloadableList = Pick<
  EditableRows<never>,
  'reload' | 'refreshSilently' | 'waitUntilLoaded'
>

/** Lets a dialog that belongs to the page reload the list in the open tab. */
export function useVisibleTabList() {
  const reloadRef = useRef<ReloadableList>(null)
  const updater: EditableRows<never> = {
    // The page's dialogs only add records, which appear when the list reloads.
    setRows() {},
    reload: () => reloadRef.current?.reload(),
    refreshSilently: () => reloadRef.current?.refreshSilently(),
    waitUntilLoaded: async () => reloadRef.current?.waitUntilLoaded(),
  }
  return { reloadRef, updater }
}
