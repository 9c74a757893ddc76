import { settings } from '@/settings'

const joinUrl = (base: string, path: string) => `${base}/${path.replace(/^\/+/, '')}`

/** Returns the URL of a stored file. A full URL stays unchanged. */
export const storageUrl = (path: string) =>
  path.startsWith('http') ? path : joinUrl(settings.storageBase, path)

/** Returns the URL of a stored file below the API's address. Some pages load their pictures there. */
export const apiStorageUrl = (path: string) =>
  path.startsWith('http') ? path : joinUrl(`${settings.apiBase}/storage`, path)

/**
 * Stored recordings are played through the API's audio proxy. A learner's new recording can be a
 * "data:" URL, which stays unchanged.
 */
export const audioProxyUrl = (path: string) =>
  path.startsWith('data:') ? path : `${settings.apiBase}/audio?path=${encodeURIComponent(path)}`
