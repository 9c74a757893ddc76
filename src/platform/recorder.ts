import { isNative } from './bridge'
import type { Recording } from './microphone'
import { recordInBrowser } from './recorder.web'

const loadNative = () => import('./recorder.native')

/** For screens with a microphone: whoever speaks right after the first press is heard on a slow network too. */
export function prepareRecording() {
  if (isNative()) loadNative().catch(() => {})
}

/**
 * Records in the first of these types that the browser can write, or without any in the browser's own. The
 * phone shell has a type of its own.
 */
export async function startRecording(types: string[]): Promise<Recording> {
  return isNative() ? (await loadNative()).recordInShell() : recordInBrowser(types)
}
