import { useState } from 'react'
import { useOnPageReopened } from '@/ui/pageReopened'

/**
 * For pages that show an error text in place of their content after a failure. `listErrorText` is
 * the text to show if the page's list can't be loaded.
 */
export function usePageFailure(listErrorText: string | false) {
  const [shownText, setShownText] = useState('')
  useOnPageReopened(() => setShownText(''))
  const errorText = shownText || listErrorText
  return {
    /**
     * The error to render instead of the page's content. Render dialogs beside it, because an open
     * dialog may still report a result.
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
