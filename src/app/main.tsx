import { createRoot } from 'react-dom/client'
import { loadOtherLanguages, startTranslations } from '@/i18n'
import { App } from './App'
import { registerCleanUps } from './cleanUps'
import './style.css'

registerCleanUps()

// The first render already has its texts and language.
void startTranslations().then(() => {
  createRoot(document.getElementById('root')!).render(<App />)
  loadOtherLanguages()
})
