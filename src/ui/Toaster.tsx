import { createRoot, type Root } from 'react-dom/client'
import { Toaster, toast } from 'sonner'

let toaster: Root | undefined

/** The library's own colours for these are too pale on their grounds. */
const readable = {
  '--error-text': 'var(--color-red-800)',
  '--success-text': 'var(--color-green-800)',
  '--info-text': 'var(--color-blue-800)',
  '--warning-text': 'var(--color-amber-800)',
} as object

export function showToaster() {
  if (!toaster) {
    const host = document.body.appendChild(document.createElement('div'))
    // Below the bars at the top, whose menus must stay within reach.
    const offset = { top: '5rem' }
    toaster = createRoot(host)
    toaster.render(
      <Toaster
        richColors
        closeButton
        expand
        offset={offset}
        mobileOffset={offset}
        toastOptions={{ classNames: { closeButton: 'size-6!' } }}
        style={{ fontFamily: 'inherit', ...readable }}
      />,
    )
  }
  return toast
}

/** Takes all toasts away, for tests: the next one's begin with an empty place. */
export const endToaster = () => {
  toaster?.unmount()
  toaster = undefined
}
