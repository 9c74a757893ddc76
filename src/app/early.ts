import { sendEarlyRequest } from '@/api/early'
import { accessTokenKey, languageKey } from '@/api/stored'

/**
 * Runs in the host page before the client's code is there, and asks for what it would ask for: the texts, the
 * catalogue's code and the user. The build fills in the names of the files.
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
  // The catalogue's files also hold the bars around the other pages.
  for (const href of catalogue) {
    const code = document.createElement('link')
    document.head.append(Object.assign(code, { rel: 'modulepreload', href }))
  }
  // Later visits have the courses on the device.
  if (/^\/(courses)?$/.test(location.pathname) && !navigator.serviceWorker?.controller) {
    sendEarlyRequest(`${base}/courses?search=&favorites_only=false&page=1`, `Bearer ${token}`)
  }
}
