import { initializeApp } from 'firebase/app'
import { cloudConfig } from './cloud'

/** Import this module only if `cloudConfig` is set. */
export const cloudApp = initializeApp(cloudConfig!)
