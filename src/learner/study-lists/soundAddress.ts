import { audioProxyUrl } from '@/api/media'

/** Where an item's sound plays from. What was just recorded is its own address, and no stored path. */
export const soundAddress = (audio: string) =>
  audio.startsWith('data:') ? audio : audioProxyUrl(audio)
