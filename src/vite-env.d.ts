interface ImportMetaEnv {
  readonly VITE_API_BASE?: string
  readonly VITE_STORAGE_BASE?: string
  readonly VITE_SCORING_BASE?: string
  readonly VITE_SITE_BASE?: string
  readonly VITE_CLOUD_CONFIG?: string
  readonly VITE_FONT_HOSTS?: string
  readonly VITE_GOOGLE_CLIENT_ID?: string
  readonly VITE_PUSH_KEY?: string
  readonly VITE_INITIAL_USER_PASSWORD?: string
  readonly VITE_LOCAL_PLATFORM?: string
}
