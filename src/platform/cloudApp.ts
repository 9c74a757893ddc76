import { initializeApp } from 'firebase/app'
import { cloudConfig } from './cloud'

/** For the adapters that load with the cloud project alone. */
export const cloudApp = initializeApp(cloudConfig!)
