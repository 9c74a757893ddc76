import { isNative } from './bridge'
import type { Recording } from './microphone'
import { recordInBrowser } from './recorder.web'

const loadNative = () => import('./recorder.native')

/**
 * Loads the recorder's code in advance. Otherwise the learner's first words would be lost on a slow
 * network.
 */
export function preloadRecorder() {
  if (isNative()) loadNative().catch(() => {})
}

/**
 * Records in the first of these types that the browser supports. If the list is empty, the browser
 * chooses the type. The phone shell always uses a type of its own.
 */
export async function startRecording(types: string[]): Promise<Recording> {
  return isNative() ? (await loadNative()).recordInShell() : recordInBrowser(types)
}
