import type { FirebaseOptions } from 'firebase/app'
import { settings } from '@/settings'

/** The cloud project's web configuration; absent when the client was built without one. */
export const cloudConfig: FirebaseOptions | undefined = settings.cloud
  ? (JSON.parse(settings.cloud) as FirebaseOptions)
  : undefined
