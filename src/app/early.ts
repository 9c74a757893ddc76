import { sendEarly } from '@/api/early'
import { accessTokenKey, languageKey } from '@/api/stored'

/**
 * Runs in the host page before the client's code is there, and asks for what it would ask for: the texts, the
 * catalogue's code and the user. The build fills in the names of the files.
 */
declare const EARLY: {
  texts: Record<string, string>
  fallback: string
  catalogue: string
  api: string
}

const { texts, fallback, catalogue, api } = EARLY

const preload = (href: string) =>
  document.head.append(
    Object.assign(document.createElement('link'), { rel: 'modulepreload', href }),
  )

const language = localStorage.getItem(languageKey) || navigator.language
preload(texts[language.split('-')[0]!.toLowerCase()] ?? fallback)

const token = localStorage.getItem(accessTokenKey)
if (token) {
  const base = new URL(api, location.origin).href.replace(/\/$/, '')
  sendEarly(`${base}/user`, `Bearer ${token}`)
  // It also holds the bars around the other pages.
  preload(catalogue)
  // Later visits have the courses on the device.
  if (/^\/(courses)?$/.test(location.pathname) && !navigator.serviceWorker?.controller) {
    sendEarly(`${base}/courses?search=&favorites_only=false&page=1`, `Bearer ${token}`)
  }
}
