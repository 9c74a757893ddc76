/**
 * Settings of the client, set by environment variables when it is built. The README lists them.
 * Everybody who opens the client can read these values, so none of them may be a secret.
 */
const env = import.meta.env

const trimText = (value: string | undefined) => value?.trim() ?? ''
const resolveBaseUrl = (value: string | undefined, fallback: string) =>
  new URL(trimText(value) || fallback, new URL('/', document.baseURI)).href.replace(/\/$/, '')

export const settings = {
  /** Base URL of the REST API. It ends in "/api". */
  apiBase: resolveBaseUrl(env.VITE_API_BASE, '/api'),
  /** Base URL of uploaded pictures and files. */
  storageBase: resolveBaseUrl(env.VITE_STORAGE_BASE, '/storage'),
  /** Base URL of the service that transcribes and scores learners' recordings. */
  scoringBase: resolveBaseUrl(env.VITE_SCORING_BASE, '/scoring'),
  /** Base URL of the product's web site, for the links in the footer. */
  siteBase: resolveBaseUrl(env.VITE_SITE_BASE, '/'),
  /** Configuration of the cloud project for Google sign-in, the live unread count and push messages. */
  cloud: trimText(env.VITE_CLOUD_CONFIG),
  /** OAuth client id for Google sign-in in the phone shell. */
  googleClientId: trimText(env.VITE_GOOGLE_CLIENT_ID),
  /** Public key that the browser needs to create a push token. */
  pushKey: trimText(env.VITE_PUSH_KEY),
  /** Default password in the administrators' form for a new user. */
  initialUserPassword: env.VITE_INITIAL_USER_PASSWORD ?? '',
  /** Replaces the cloud services with stand-ins that use the local server. Set by `scripts/start.mjs`. */
  localPlatform: env.VITE_LOCAL_PLATFORM === 'true',
}
