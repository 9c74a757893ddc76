import { type ServiceWorkerMessage, workerAddress } from '@/platform/worker'
import { waitForQuietNetwork } from '../quiet'
import { IS_LOCALHOST } from './localhost'

interface Callbacks {
  /** Called when this browser's first service worker is installed. */
  onSuccess?: (registration: ServiceWorkerRegistration) => void
  /** Called when a new version is installed while the old one still runs. */
  onUpdate?: (registration: ServiceWorkerRegistration) => void
}

export async function registerServiceWorker(address: string, { onSuccess, onUpdate }: Callbacks) {
  try {
    const registration = await navigator.serviceWorker.register(address)
    registration.addEventListener('updatefound', () => {
      const worker = registration.installing
      worker?.addEventListener('statechange', () => {
        if (worker.state !== 'installed') return
        if (navigator.serviceWorker.controller) {
          console.log('New content is available and will be used once all tabs are closed.')
          onUpdate?.(registration)
        } else {
          console.log('Content is cached for offline use.')
          onSuccess?.(registration)
        }
      })
    })
  } catch (error) {
    console.error('Error during service worker registration:', error)
  }
}

/** Removes the service worker that another build or project has installed on this localhost port. */
async function removeObsoleteWorker() {
  const registration = await navigator.serviceWorker.ready // without a worker, this never resolves
  await registration.unregister()
  window.location.reload()
}

/**
 * Registers the service worker on localhost. If the server has none, for example during development,
 * this function removes the installed worker instead.
 */
async function registerOrRemoveWorker(callbacks: Callbacks) {
  void navigator.serviceWorker.ready.then(() =>
    console.log('This app is being served cache-first by a service worker.'),
  )
  let response: Response
  try {
    response = await fetch(workerAddress, { headers: { 'Service-Worker': 'script' } })
  } catch {
    console.log('No internet connection found. App is running in offline mode.')
    return
  }
  const hasWorkerScript =
    response.status !== 404 && response.headers.get('Content-Type')?.includes('javascript')
  await (hasWorkerScript ? registerServiceWorker(workerAddress, callbacks) : removeObsoleteWorker())
}

/**
 * Registers the service worker after the page has loaded, so that the worker's downloads don't slow
 * the page down.
 */
export function startServiceWorkerRegistration(callbacks: Callbacks) {
  if (!('serviceWorker' in navigator)) return
  const register = () =>
    void (IS_LOCALHOST
      ? registerOrRemoveWorker(callbacks)
      : registerServiceWorker(workerAddress, callbacks))
  if (document.readyState === 'complete') register()
  else window.addEventListener('load', register, { once: true })
}

/**
 * Returns the worker of the newest installed version. Chromium often keeps the old worker active for
 * half a minute longer, but the old worker can't store files that are no longer on the server.
 */
export const findNewestWorker = ({ waiting, active }: ServiceWorkerRegistration) =>
  waiting ?? active

/**
 * Asks the service worker to store the files that it still lacks, so that the app starts and every
 * type of lesson opens offline.
 */
export async function storeMissingFiles() {
  if (!('serviceWorker' in navigator)) return
  await waitForQuietNetwork()
  const worker = findNewestWorker(await navigator.serviceWorker.ready)
  worker?.postMessage({ type: 'STORE_MISSING_FILES' } satisfies ServiceWorkerMessage)
}
