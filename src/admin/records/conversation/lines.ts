import { apiStorageUrl, audioProxyUrl } from '@/api/media'
import type { ConversationMessage } from './types'

/** What learners read: the text that the line was made with may be older than its sentence's. */
export const lineText = ({ sentence, message }: ConversationMessage) =>
  sentence?.name || message || ''

/** The address of what learners hear, or else of the line's own recording. */
export function lineSound({ sentence, audio }: ConversationMessage) {
  if (sentence?.audio) return audioProxyUrl(sentence.audio)
  return audio ? apiStorageUrl(audio) : ''
}
