import { useRef } from 'react'
import type { EditableRows } from '@/admin/kit/actions'

/** What a list in a tab hands out by its `ref`. */
export type OpenList = Pick<EditableRows<never>, 'reload' | 'refreshSilently' | 'waitUntilLoaded'>

/** The list in the open tab, as the rows of a dialog that belongs to the whole page. */
export function useOpenList() {
  const ref = useRef<OpenList>(null)
  const rows: EditableRows<never> = {
    // What a dialog makes there shows once it is loaded.
    setRows() {},
    reload: () => ref.current?.reload(),
    refreshSilently: () => ref.current?.refreshSilently(),
    waitUntilLoaded: async () => ref.current?.waitUntilLoaded(),
  }
  return { ref, rows }
}
