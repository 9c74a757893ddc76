import { audioCache } from './audioCache'

/** Downloads an activity's recordings before they are played. */
export function prefetchAudio(paths: (string | null | undefined)[], activity: string) {
  const found = audioCache.extractAudioPaths(paths)
  if (!found.length) return
  audioCache.queueAudioPaths(found)
  console.log(`Started caching ${found.length} audio files for ${activity}`)
}
