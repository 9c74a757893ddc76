import { createRoot } from 'react-dom/client'
import { startTranslations } from '@/i18n'
import { App } from './App'
import { dropOddCopies, registerCleanUps } from './cleanUps'
import { startServiceWorkerRegistration, storeLessonPages } from './pwa/registration'
import { showUpdateNotification } from './pwa/update'
import { quietNetwork } from './quiet'
import './style.css'

registerCleanUps()

// The first render already has its texts and language.
void startTranslations().then(async () => {
  createRoot(document.getElementById('root')!, { onCaughtError: dropOddCopies }).render(<App />)
  // What later visits have on the device must not hold up this one.
  await quietNetwork()
  startServiceWorkerRegistration({
    onSuccess: () => console.log('PWA đã được cài đặt và sẵn sàng hoạt động offline!'),
    onUpdate: showUpdateNotification,
  })
  void storeLessonPages()
})
