import { useState } from 'react'
import { useOnPageReopened } from '@/ui/pageReopened'

/** For pages whose place a failure takes. `listFailure` is what the page says when its list can't be loaded. */
export function usePageFailure(listFailure: string | false) {
  const [text, setText] = useState('')
  useOnPageReopened(() => setText(''))
  const problem = text || listFailure
  return {
    /** Shows in place of the page; dialogs stand beside it, since one may still say what was done. */
    failed: problem && (
      <p role="alert" className="py-16 text-center text-red-700">
        {problem}
      </p>
    ),
    /** Takes the page's place until the page is opened anew. */
    fail: setText,
    /** The same for the end of a request, whose failure goes on. */
    failWith: (reason: string) => (failure: unknown) => {
      setText(reason)
      throw failure
    },
  }
}
