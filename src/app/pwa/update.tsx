import { createRoot } from 'react-dom/client'
import { emptyDatabase } from '@/offline/db'
import { useAction, wait } from '@/ui/action'
import type { ServiceWorkerMessage } from '@/platform/worker'

const tell = (worker: ServiceWorker, type: ServiceWorkerMessage['type']) =>
  worker.postMessage({ type } satisfies ServiceWorkerMessage)

/** Empties what the last version stored on the device. */
export async function applyAppUpdate() {
  console.log('Starting application update process...')
  const worker = navigator.serviceWorker?.controller
  if (worker) {
    tell(worker, 'CLEAR_CACHE')
    console.log('Cache clear message sent to service worker.')
  } else {
    console.warn('Service worker not in control, cannot clear caches.')
  }
  try {
    await emptyDatabase()
    console.log('Offline database has been cleared.')
  } catch (error) {
    console.error('Error clearing offline database:', error)
  }
  console.log('Application update process finished.')
}

/** How long a reload waits for the new worker. The old one may be busy for longer, storing lessons. */
const patience = 3000

/** A page that loads at the very moment when one worker takes over from another can get no answer at all. */
async function takeOver(worker: ServiceWorker) {
  const isInCharge = new Promise((resolve) =>
    navigator.serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
  )
  tell(worker, 'SKIP_WAITING')
  await Promise.race([isInCharge, wait(patience)])
}

interface BannerProps {
  registration: ServiceWorkerRegistration
  close: () => void
}

function UpdateBanner({ registration, close }: BannerProps) {
  const [update, updating] = useAction(async () => {
    // Without a network the stored content is all there is, and nothing could replace it.
    if (navigator.onLine) await applyAppUpdate()
    if (registration.waiting) await takeOver(registration.waiting)
    window.location.reload()
  })
  const button = 'min-h-11 rounded-lg px-4 font-semibold disabled:opacity-60'
  return (
    <div
      role="alert"
      lang="vi"
      className="animate-slide-up fixed inset-x-0 bottom-5 z-[9999] mx-auto flex w-[90%] max-w-[600px] flex-wrap items-center justify-between gap-3 rounded-xl bg-brand p-4 text-white shadow-xl"
    >
      <div>
        <p className="font-bold">Phiên bản mới đã sẵn sàng!</p>
        <p className="text-sm font-medium">Nhấn "Cập nhật" để sử dụng phiên bản mới nhất.</p>
      </div>
      <div className="flex gap-2">
        <button
          id="sw-update-button"
          type="button"
          className={`${button} bg-white text-brand-strong`}
          disabled={updating}
          onClick={update}
        >
          Cập nhật
        </button>
        <button
          id="sw-dismiss-button"
          type="button"
          className={`${button} border border-white`}
          onClick={close}
        >
          Để sau
        </button>
      </div>
    </div>
  )
}

let closeLast = () => {}

/** The banner has a root of its own: it shows even when the rest of the client has failed. */
export function showUpdateNotification(registration: ServiceWorkerRegistration) {
  console.log('Phiên bản mới đã sẵn sàng!')
  closeLast()
  const host = document.createElement('div')
  host.id = 'sw-update-notification'
  const root = createRoot(document.body.appendChild(host))
  const close = () => {
    root.unmount()
    host.remove()
  }
  closeLast = close
  root.render(<UpdateBanner registration={registration} close={close} />)
}
