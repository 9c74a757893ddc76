import { createRoot } from 'react-dom/client'
import { Toaster, toast } from 'sonner'

let shown = false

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
        style={{ fontFamily: 'inherit' }}
      />,
    )
  }
  return toast
}
