import { createRoot } from 'react-dom/client'
import { Toaster, toast } from 'sonner'

let shown = false

export function showToaster() {
  if (!shown) {
    shown = true
    const host = document.body.appendChild(document.createElement('div'))
    createRoot(host).render(<Toaster richColors closeButton expand />)
  }
  return toast
}
