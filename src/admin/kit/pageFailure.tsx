import { useState } from 'react'
import { useOnPageReopened } from '@/ui/pageReopened'

/**
 * Returns an error view that replaces a page's content after a failure, and functions that show it.
 * `listErrorText` is the text to show if the page's list can't be loaded.
 */
export function usePageFailure(listErrorText: string | false) {
  const [shownText, setShownText] = useState('')
  useOnPageReopened(() => setShownText(''))
  const errorText = shownText || listErrorText
  return {
    /**
     * The error to render instead of the page's content. Keep rendering the page's dialogs, because
     * a request in an open dialog may still be running.
     */
    errorView: errorText && (
      <p role="alert" className="py-16 text-center text-red-700">
        {errorText}
      </p>
    ),
    /** Shows this text instead of the page's content until the page is opened again. */
    showError: setShownText,
    /** Returns a `catch` handler that shows this text and throws the failure again. */
    showErrorAndThrow: (text: string) => (failure: unknown) => {
      setShownText(text)
      throw failure
    },
  }
}
