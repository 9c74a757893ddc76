/**
 * Settings fixed when the client is built, each from an environment variable; the README lists them.
 * Whoever loads the client can read every one of them, so none is a secret.
 */
const env = import.meta.env

const text = (value: string | undefined) => value?.trim() ?? ''
const base = (value: string | undefined, fallback: string) =>
  new URL(text(value) || fallback, new URL('/', document.baseURI)).href.replace(/\/$/, '')

export const settings = {
  /** Where the REST API answers; ends in "/api". */
  apiBase: base(env.VITE_API_BASE, '/api'),
  /** Where stored pictures and files lie. */
  storageBase: base(env.VITE_STORAGE_BASE, '/storage'),
  /** The service that transcribes and scores what learners say. */
  scoringBase: base(env.VITE_SCORING_BASE, '/scoring'),
  /** The product's web site, for the links in the footer. */
  siteBase: base(env.VITE_SITE_BASE, '/'),
  /** The cloud project behind Google sign-in, the live unread count and push. */
  cloud: text(env.VITE_CLOUD_CONFIG),
  /** The OAuth client of the cloud project, for Google sign-in in the phone shell. */
  googleClientId: text(env.VITE_GOOGLE_CLIENT_ID),
  /** Public key under which the browser hands out push tokens. */
  pushKey: text(env.VITE_PUSH_KEY),
  /** The password that the user form proposes for a new account. */
  initialUserPassword: env.VITE_INITIAL_USER_PASSWORD ?? '',
  /** Stand-ins for the cloud services that speak to the local server; only `npm start` sets it. */
  localPlatform: env.VITE_LOCAL_PLATFORM === 'true',
}
