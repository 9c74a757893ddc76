import { sendEarlyRequest } from '@/api/early'
import { accessTokenKey, languageKey } from '@/api/stored'

/**
 * The settings of this script, inserted by the build. The script runs in the host page before the
 * client's code has loaded. It requests the texts, the user, the catalogue's code and, on the first
 * visit, the courses.
 */
declare const EARLY: {
  texts: Record<string, string>
  fallback: string
  catalogue: string[]
  api: string
}

const { texts, fallback, catalogue, api } = EARLY

const language = localStorage.getItem(languageKey) || navigator.language
sendEarlyRequest(texts[language.split('-')[0]!.toLowerCase()] ?? fallback)

const token = localStorage.getItem(accessTokenKey)
if (token) {
  const base = new URL(api, location.origin).href.replace(/\/$/, '')
  sendEarlyRequest(`${base}/user`, `Bearer ${token}`)
  // Load these files for every page, because they also contain the navigation bars.
  for (const href of catalogue) {
    const link = document.createElement('link')
    document.head.append(Object.assign(link, { rel: 'modulepreload', href }))
  }
  // Only the first visit requests the courses: later visits have them on the device.
  if (/^\/(courses)?$/.test(location.pathname) && !navigator.serviceWorker?.controller) {
    sendEarlyRequest(`${base}/courses?search=&favorites_only=false&page=1`, `Bearer ${token}`)
  }
}
