import { createRoot } from 'react-dom/client'
import { Toaster, toast } from 'sonner'

let shown = false

/** The library's own colours for these are too pale on their grounds. */
const readable = {
  '--error-text': 'var(--color-red-800)',
  '--success-text': 'var(--color-green-800)',
  '--info-text': 'var(--color-blue-800)',
  '--warning-text': 'var(--color-amber-800)',
} as object

export function showToaster() {
  if (!shown) {
    shown = true
    const host = document.body.appendChild(document.createElement('div'))
    // Below the bars at the top, whose menus must stay within reach.
    const offset = { top: '5rem' }
    createRoot(host).render(
      <Toaster
        richColors
        closeButton
        expand
        offset={offset}
        mobileOffset={offset}
        style={{ fontFamily: 'inherit', ...readable }}
      />,
    )
  }
  return toast
}
