import { useRef } from 'react'
import type { EditableList, ReloadableList } from '@/admin/kit/editableList'

/**
 * Lets a dialog that belongs to the page reload the list in the open tab. The tab sets `listRef` to
 * its list.
 */
export function useSelectedTabList() {
  const listRef = useRef<ReloadableList>(null)
  const listInSelectedTab: EditableList<never> = {
    // The page's dialogs only add records, which appear when the list reloads.
    rows: [],
    setRows() {},
    reload: () => listRef.current?.reload(),
    refreshSilently: () => listRef.current?.refreshSilently(),
    waitUntilLoaded: async () => listRef.current?.waitUntilLoaded(),
  }
  return { listRef, listInSelectedTab }
}
