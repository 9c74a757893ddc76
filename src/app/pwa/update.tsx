import { createRoot } from 'react-dom/client'
import { markCopiesStale } from '@/offline/db'
import { useAction, wait } from '@/ui/action'
import type { ServiceWorkerMessage } from '@/platform/worker'
import { findNewestWorker } from './registration'

const sendMessage = (
  worker: ServiceWorker,
  type: ServiceWorkerMessage['type'],
  ports: MessagePort[] = [],
) => worker.postMessage({ type } satisfies ServiceWorkerMessage, ports)

/** How long to wait for the service worker to replace the old copies, in milliseconds. */
const clearingTimeout = 10_000

/** If the server can't be reached, the service worker keeps the old copies. */
async function clearWorkerCaches() {
  const registration = await navigator.serviceWorker?.getRegistration()
  const worker = registration && findNewestWorker(registration)
  if (!worker) {
    console.warn('Service worker not in control, cannot clear caches.')
    return
  }
  const { port1, port2 } = new MessageChannel()
  const reply = new Promise((resolve) => (port1.onmessage = resolve))
  sendMessage(worker, 'CLEAR_CACHE', [port2])
  console.log('Cache clear message sent to service worker.')
  await Promise.race([reply, wait(clearingTimeout)])
}

/**
 * Replaces what the old version has stored on the device. The courses stay until the server has sent
 * them again, because the API can fail even if the client's own files load.
 */
export async function applyAppUpdate() {
  console.log('Starting application update process...')
  await clearWorkerCaches()
  await markCopiesStale().catch((error: unknown) =>
    console.error('Error updating offline database:', error),
  )
  console.log('Application update process finished.')
}

/**
 * How long to wait for the new service worker, in milliseconds. After this time, the page reloads
 * even if the old worker is still busy.
 */
const activationTimeout = 3000

/**
 * Activates the new service worker and waits for it. A page that loads during the change may get no
 * response.
 */
async function activateWorker(worker: ServiceWorker) {
  const workerChange = new Promise((resolve) =>
    navigator.serviceWorker.addEventListener('controllerchange', resolve, { once: true }),
  )
  sendMessage(worker, 'SKIP_WAITING')
  await Promise.race([workerChange, wait(activationTimeout)])
}

interface BannerProps {
  registration: ServiceWorkerRegistration
  close: () => void
}

function UpdateBanner({ registration, close }: BannerProps) {
  const [update, updating] = useAction(async () => {
    await applyAppUpdate()
    if (registration.waiting) await activateWorker(registration.waiting)
    window.location.reload()
  })
  const buttonClass = 'min-h-11 rounded-lg px-4 font-semibold disabled:opacity-60'
  return (
    <div
      role="alert"
      lang="vi"
      className="animate-slide-up fixed inset-x-0 bottom-5 z-45 mx-auto flex w-[90%] max-w-[600px] flex-wrap items-center justify-between gap-3 rounded-xl bg-brand p-4 text-white shadow-xl"
    >
      <div>
        <p className="font-bold">Phiên bản mới đã sẵn sàng!</p>
        <p className="text-sm font-medium">Nhấn "Cập nhật" để sử dụng phiên bản mới nhất.</p>
      </div>
      <div className="flex gap-2">
        <button
          id="sw-update-button"
          type="button"
          className={`${buttonClass} bg-white text-brand-strong`}
          disabled={updating}
          onClick={update}
        >
          {updating ? 'Đang cập nhật...' : 'Cập nhật'}
        </button>
        <button
          id="sw-dismiss-button"
          type="button"
          className={`${buttonClass} border border-white`}
          disabled={updating}
          onClick={close}
        >
          Để sau
        </button>
      </div>
    </div>
  )
}

let closeCurrentBanner = () => {}

/** Shows the update banner in a React root of its own, so that it works even if the client has crashed. */
export function showUpdateNotification(registration: ServiceWorkerRegistration) {
  console.log('Phiên bản mới đã sẵn sàng!')
  closeCurrentBanner()
  const host = document.createElement('div')
  host.id = 'sw-update-notification'
  const root = createRoot(document.body.appendChild(host))
  const close = () => {
    root.unmount()
    host.remove()
  }
  closeCurrentBanner = close
  root.render(<UpdateBanner registration={registration} close={close} />)
}
