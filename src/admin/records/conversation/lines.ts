import { apiStorageUrl, audioProxyUrl } from '@/api/media'
import type { ConversationMessage } from './types'

/**
 * Returns the text that learners read. The sentence's text takes precedence, because the line's own
 * text may be outdated.
 */
export const getLineText = ({ sentence, message }: ConversationMessage) =>
  sentence?.name || message || ''

/** Returns the URL of the sentence's recording, which learners hear, or else of the line's own recording. */
export function getLineAudioUrl({ sentence, audio }: ConversationMessage) {
  if (sentence?.audio) return audioProxyUrl(sentence.audio)
  return audio ? apiStorageUrl(audio) : ''
}
