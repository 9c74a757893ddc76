import { useRef } from 'react'
import type { EditableRows } from '@/admin/kit/actions'

/** The functions that the list in a tab gives to the page through its `ref`. */
export type OpenTabList = Pick<
  EditableRows<never>,
  'reload' | 'refreshSilently' | 'waitUntilLoaded'
>

/** Lets a dialog that belongs to the page reload the list in the open tab. */
export function useOpenTabList() {
  const ref = useRef<OpenTabList>(null)
  const rows: EditableRows<never> = {
    // The page's dialogs only add records, which appear when the list reloads.
    setRows() {},
    reload: () => ref.current?.reload(),
    refreshSilently: () => ref.current?.refreshSilently(),
    waitUntilLoaded: async () => ref.current?.waitUntilLoaded(),
  }
  return { ref, rows }
}
