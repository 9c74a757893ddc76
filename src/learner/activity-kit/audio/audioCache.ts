import { audioProxyUrl } from '@/api/media'
import { wait } from '@/ui/action'
import type { TimeRange } from '@/ui/timeRange'
import { playToEnd } from './playback'
import { isAutoplayRefusal, takePlayer } from './players'
import { type SpeechOptions, playTextToSpeech } from './textToSpeech'

interface PlayOptions extends SpeechOptions {
  /** Called twice when the clip is broken: with the player's report, and when playing has failed. */
  onError?: (error: unknown) => void
  /** Speak the text where the clip is missing or broken. */
  fallbackToSpeech?: boolean
  /** Where not the whole clip is to sound. */
  part?: TimeRange
}

const pauseBetweenBatches = 500

/**
 * Recordings of content, fetched through the audio proxy and kept in memory for as long as the page
 * lives, so that each is downloaded once. Pages queue the paths of their content as soon as they know them.
 */
export class AudioCache {
  private cache = new Map<string, Blob>()
  private loadingPromises = new Map<string, Promise<Blob | null>>()
  private batchSize = 3
  private loadingQueue: string[] = []
  private isProcessingQueue = false

  getAudioUrl(path: string): string | null {
    return path ? audioProxyUrl(path) : null
  }

  isCached(path: string): boolean {
    return this.cache.has(path)
  }

  getCachedAudio(path: string): Blob | undefined {
    return this.cache.get(path)
  }

  async loadAudio(path: string): Promise<Blob | null> {
    if (!path) return null
    const cached = this.cache.get(path)
    if (cached) return cached
    const pendingLoad = this.loadingPromises.get(path)
    if (pendingLoad) return pendingLoad
    const loading = this.fetchAndCacheAudio(path).finally(() => this.loadingPromises.delete(path))
    this.loadingPromises.set(path, loading)
    return loading
  }

  async fetchAndCacheAudio(path: string): Promise<Blob | null> {
    try {
      const response = await fetch(audioProxyUrl(path))
      if (!response.ok) throw new Error(`Failed to fetch audio: ${response.status}`)
      const file = await response.blob()
      if (file.type.startsWith('text/html')) throw new Error('A web page came in its place')
      this.cache.set(path, file)
      return file
    } catch (error) {
      console.error(`Failed to load audio: ${path}`, error)
      return null
    }
  }

  queueAudioPaths(paths: (string | null | undefined)[]) {
    for (const path of this.extractAudioPaths(paths)) {
      if (!this.isCached(path) && !this.loadingQueue.includes(path)) this.loadingQueue.push(path)
    }
    void this.processQueue()
  }

  /** Fetches what is queued in small batches, so that the page's own requests get through. */
  async processQueue(): Promise<void> {
    if (this.isProcessingQueue) return
    this.isProcessingQueue = true
    while (this.loadingQueue.length) {
      const batch = this.loadingQueue.splice(0, this.batchSize)
      await Promise.all(batch.map((path) => this.loadAudio(path)))
      await wait(pauseBetweenBatches)
    }
    this.isProcessingQueue = false
  }

  createAudio(path: string): HTMLAudioElement | null {
    if (!path) return null
    const file = this.cache.get(path)
    return takePlayer(file ? URL.createObjectURL(file) : audioProxyUrl(path))
  }

  /**
   * Plays a path, or speaks the text where there is none. Settles when the clip has ended, has failed or
   * takes too long; what fails is logged and told to `onError`.
   */
  async playAudio(path: string | null | undefined, text = '', options: PlayOptions = {}) {
    const { volume = 0.7, rate, onStart, onEnd, onError, signal, part } = options
    const { fallbackToSpeech = true } = options
    const speak = async () => {
      if (fallbackToSpeech && text) {
        await this.playTextToSpeech(text, { volume, rate, onStart, onEnd, signal })
      }
    }
    if (signal?.aborted) return
    const player = path && this.createAudio(path)
    if (!player) return speak()

    player.volume = volume
    const onBroken = (error: unknown) => {
      console.error('Audio playback error event:', error)
      onError?.(error)
      speak().catch(() => {}) // it has logged its failure
    }
    try {
      await playToEnd(player, { onStart, onEnd, onBroken, signal, part })
    } catch (error) {
      console.error('Error playing audio:', error)
      if (isAutoplayRefusal(error)) console.warn('Autoplay blocked. User interaction required.')
      onError?.(error)
    }
  }

  playTextToSpeech = playTextToSpeech

  extractAudioPaths(paths: (string | null | undefined)[]): string[] {
    return paths.filter((path) => !!path) as string[]
  }

  clearCache() {
    this.cache.clear()
    this.loadingPromises.clear()
    this.loadingQueue = []
  }

  getCacheInfo() {
    return {
      cachedFiles: this.cache.size,
      loadingFiles: this.loadingPromises.size,
      queuedFiles: this.loadingQueue.length,
    }
  }
}

export const audioCache = new AudioCache()
