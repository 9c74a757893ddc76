import { createRoot } from 'react-dom/client'
import { discardEarlyRequests } from '@/api/early'
import { accessTokenKey, stored } from '@/api/stored'
import { startTranslations } from '@/i18n'
import { files } from '@/i18n/files'
import { elearningDb } from '@/offline/db'
import { restoreSession } from '@/session/AuthProvider'
import { wait } from '@/ui/action'
import { loadToasts } from '@/ui/toast'
import { App } from './App'
import { dropOddCopies, registerCleanUps } from './cleanUps'
import { compileStart, isCompilation } from './pwa/compilation'
import { startServiceWorkerRegistration, storeLessonPages } from './pwa/registration'
import { showUpdateNotification } from './pwa/update'
import { quietNetwork } from './quiet'
import { loadLikelyPages, loadPageAt } from './routes'
import './style.css'

/** How long the first drawing waits for the user and the page's code. Then the frame shows without them. */
const patience = 300

/** Not every browser tells when it has nothing to do. */
const whenIdle = window.requestIdleCallback ?? setTimeout

async function start() {
  registerCleanUps()
  // The first drawing already has its texts and language.
  const texts = startTranslations(files)
  const isSignedIn = stored.get(accessTokenKey) !== null
  const page = Promise.allSettled([
    restoreSession(),
    loadPageAt(window.location.pathname, isSignedIn),
  ])
  // Opening takes a while, and the first courses are looked for there.
  if (isSignedIn) elearningDb.open().catch(() => {}) // whoever needs it hears of it
  await texts
  await Promise.race([page, wait(patience)])
  createRoot(document.getElementById('root')!, { onCaughtError: dropOddCopies }).render(<App />)
  // The device's own font shows until then: taking in another one holds up the first drawing.
  whenIdle(() => void import('./fonts.css').catch(() => {}))

  const registerWorker = () =>
    startServiceWorkerRegistration({
      onSuccess: () => {
        console.log('PWA đã được cài đặt và sẵn sàng hoạt động offline!')
        compileStart(import.meta.url)
      },
      onUpdate: showUpdateNotification,
    })
  // The browser may find a new version at any time, and says so only once.
  const hasWorker = Boolean(navigator.serviceWorker?.controller)
  if (hasWorker) registerWorker()

  // What later pages and visits have on the device must not hold up this one.
  await quietNetwork()
  if (!hasWorker) registerWorker()
  discardEarlyRequests()
  Promise.all([loadLikelyPages(), loadToasts()]).catch(() => {}) // whoever needs them tries again
  void storeLessonPages()
}

void (isCompilation ? loadLikelyPages() : start())
