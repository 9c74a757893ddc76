import { createRoot } from 'react-dom/client'
import { discardEarlyRequests } from '@/api/early'
import { accessTokenKey, stored } from '@/api/stored'
import { startTranslations } from '@/i18n'
import { files as textFiles } from '@/i18n/files'
import { elearningDb } from '@/offline/db'
import { restoreSession } from '@/session/AuthProvider'
import { wait } from '@/ui/action'
import { ignoreDoublePresses } from '@/ui/doublePress'
import { forgetStateOnBackAndForward } from '@/ui/reloadableState'
import { loadToaster } from '@/ui/toast'
import { App } from './App'
import { deleteOfflineCopiesAfterRenderFailure, registerCleanUps } from './cleanUps'
import { fillCodeCacheWithServiceWorker, isCodeCacheFrame } from './pwa/compilation'
import { startServiceWorkerRegistration, storeMissingFiles } from './pwa/registration'
import { showUpdateNotification } from './pwa/update'
import { waitForQuietNetwork } from './quiet'
import { loadLikelyPages, loadPageAt } from './routes'
import { identifyHistoryEntry } from './scrollPosition'
import { loadSignInAgainDialog } from './SessionExpiry'
import './style.css'

/** How long the first render waits for the user and the page's code, in milliseconds. */
const maxFirstRenderDelay = 300

/** Some browsers don't support `requestIdleCallback`. */
const whenIdle = window.requestIdleCallback ?? setTimeout

async function renderApp() {
  registerCleanUps()
  ignoreDoublePresses()
  forgetStateOnBackAndForward()
  identifyHistoryEntry()
  // The first render needs the texts in the right language.
  const textsReady = startTranslations(textFiles)
  const isSignedIn = Boolean(stored.get(accessTokenKey))
  const pageReady = Promise.allSettled([
    restoreSession(),
    loadPageAt(window.location.pathname, isSignedIn),
  ])
  // Open the database early, because this takes a while and the first page reads its courses there.
  if (isSignedIn) elearningDb.open().catch(() => {}) // the next access reports the failure
  await textsReady
  await Promise.race([pageReady, wait(maxFirstRenderDelay)])
  createRoot(document.getElementById('root')!, {
    onCaughtError: deleteOfflineCopiesAfterRenderFailure,
  }).render(<App />)
  // Load the web font later, because it would delay the first render.
  whenIdle(() => void import('./fonts.css').catch(() => {}))
}

const registerWorker = () =>
  startServiceWorkerRegistration({
    onSuccess: () => {
      console.log('PWA đã được cài đặt và sẵn sàng hoạt động offline!')
      fillCodeCacheWithServiceWorker(import.meta.url)
    },
    onUpdate: showUpdateNotification,
  })

async function start() {
  await renderApp()
  // If a worker is already installed, register now: the browser reports a new version only once, and
  // a later listener would miss it.
  const hasInstalledWorker = Boolean(navigator.serviceWorker?.controller)
  if (hasInstalledWorker) registerWorker()

  // Downloads for later pages and visits must not slow down the current page.
  await waitForQuietNetwork()
  if (!hasInstalledWorker) registerWorker()
  discardEarlyRequests()
  // After a failure, the code is loaded again when it is needed.
  Promise.all([loadLikelyPages(), loadToaster(), loadSignInAgainDialog()]).catch(() => {})
  void storeMissingFiles()
}

// `fillCodeCacheWithServiceWorker` runs this file again in a hidden frame. There, the client doesn't
// start: the scripts only run so that the browser caches their compiled version.
if (isCodeCacheFrame) void loadLikelyPages()
else void start()
