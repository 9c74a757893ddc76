import type { FirebaseOptions } from 'firebase/app'
import { settings } from '@/settings'

/**
 * The configuration of the cloud project. Undefined if the client was built without a cloud
 * project.
 */
export const cloudConfig: FirebaseOptions | undefined = settings.cloud
  ? (JSON.parse(settings.cloud) as FirebaseOptions)
  : undefined
