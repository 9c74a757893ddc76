import { type ServiceWorkerMessage, workerAddress } from '@/platform/worker'
import { quietNetwork } from '../quiet'
import { IS_LOCALHOST } from './localhost'

interface Callbacks {
  /** The first worker of this browser is installed. */
  onSuccess?: (registration: ServiceWorkerRegistration) => void
  /** A new version has arrived beside the one that runs. */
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

/** Projects share the local host: another one's worker, or none, may answer here now. */
async function registerIfThere(callbacks: Callbacks) {
  void navigator.serviceWorker.ready.then(() =>
    console.log('This app is being served cache-first by a service worker.'),
  )
  let answer: Response
  try {
    answer = await fetch(workerAddress, { headers: { 'Service-Worker': 'script' } })
  } catch {
    console.log('No internet connection found. App is running in offline mode.')
    return
  }
  if (answer.status !== 404 && answer.headers.get('Content-Type')?.includes('javascript')) {
    return registerServiceWorker(workerAddress, callbacks)
  }
  const registration = await navigator.serviceWorker.ready
  await registration.unregister()
  window.location.reload()
}

/** Waits for the page to have loaded, so that the worker's downloads don't hold it up. */
export function startServiceWorkerRegistration(callbacks: Callbacks) {
  if (!('serviceWorker' in navigator)) return
  const register = () =>
    void (IS_LOCALHOST
      ? registerIfThere(callbacks)
      : registerServiceWorker(workerAddress, callbacks))
  if (document.readyState === 'complete') register()
  else window.addEventListener('load', register, { once: true })
}

/** Lessons then open without a network, also those of a type that was never opened. */
export async function storeLessonPages() {
  if (!('serviceWorker' in navigator)) return
  await quietNetwork()
  const { active } = await navigator.serviceWorker.ready
  active?.postMessage({ type: 'STORE_LESSONS' } satisfies ServiceWorkerMessage)
}
