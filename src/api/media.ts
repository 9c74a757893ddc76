import { settings } from '@/settings'

const joinUrl = (base: string, path: string) => `${base}/${path.replace(/^\/+/, '')}`

/** Address of a stored picture or file; a full address is used as it is. */
export const storageUrl = (path: string) =>
  path.startsWith('http') ? path : joinUrl(settings.storageBase, path)

/** Some pages ask for stored pictures below the API's address. */
export const apiStorageUrl = (path: string) =>
  path.startsWith('http') ? path : joinUrl(`${settings.apiBase}/storage`, path)

/** Stored recordings play through the API's audio proxy. What a learner has recorded can be its own address. */
export const audioProxyUrl = (path: string) =>
  path.startsWith('data:') ? path : `${settings.apiBase}/audio?path=${encodeURIComponent(path)}`
