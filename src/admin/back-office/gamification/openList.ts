import { useRef } from 'react'
import type { EditedRows } from '@/admin/kit/actions'

/** What a list in a tab hands out by its `ref`. */
export type OpenList = Pick<EditedRows<never>, 'reload' | 'renew' | 'settled'>

/** The list in the open tab, as the rows of a dialog that belongs to the whole page. */
export function useOpenList() {
  const ref = useRef<OpenList>(null)
  const rows: EditedRows<never> = {
    // What a dialog makes there shows once it is loaded.
    setRows() {},
    reload: () => ref.current?.reload(),
    renew: () => ref.current?.renew(),
    settled: async () => ref.current?.settled(),
  }
  return { ref, rows }
}
