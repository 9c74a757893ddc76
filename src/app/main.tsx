import { createRoot } from 'react-dom/client'
import { loadOtherLanguages, startTranslations } from '@/i18n'
import { App } from './App'
import { registerCleanUps } from './cleanUps'
import { startServiceWorkerRegistration } from './pwa/registration'
import { showUpdateNotification } from './pwa/update'
import './style.css'

registerCleanUps()

// The first render already has its texts and language.
void startTranslations().then(() => {
  createRoot(document.getElementById('root')!).render(<App />)
  loadOtherLanguages()
  startServiceWorkerRegistration({
    onSuccess: () => console.log('PWA đã được cài đặt và sẵn sàng hoạt động offline!'),
    onUpdate: showUpdateNotification,
  })
})
