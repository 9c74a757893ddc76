import { type ReactNode, useState } from 'react'
import { Button } from '@/ui/Button'
import { useIsPageOpen } from '@/ui/navigation'
import { useOnRetryRequest } from '@/ui/retry'
import { toast } from '@/ui/toast'
import { withReason } from './failures'

/** Returns functions that show an error in place of a page's content. */
export function usePageFailure() {
  const [errorText, setErrorText] = useState('')
  const isPageOpen = useIsPageOpen()
  function showError(text: string, failedChange?: unknown) {
    const fullText = failedChange ? withReason(text, failedChange) : text
    if (isPageOpen()) setErrorText(fullText)
    else toast.error(fullText)
  }
  useOnRetryRequest(() => setErrorText(''))
  return {
    /**
     * Renders the page's content, or the error in its place. The hidden content stays mounted,
     * because it may contain unsaved input or the text of a search. Render the page's dialogs outside
     * the content, because a request in an open dialog may still be running.
     */
    renderContent: (content: ReactNode) => (
      <>
        {errorText && (
          <div className="py-16 text-center">
            <p role="alert" className="mb-4 whitespace-pre-line text-red-700">
              {errorText}
            </p>
            <Button look="secondary" onClick={() => setErrorText('')}>
              Mở lại trang
            </Button>
          </div>
        )}
        <div hidden={Boolean(errorText)}>{content}</div>
      </>
    ),
    /**
     * Shows this text instead of the page's content until the page is opened again. If the user has
     * left the page, a toast shows the text. Pass the failure of a change, so that the text
     * also gives the reason.
     */
    showError,
  }
}
