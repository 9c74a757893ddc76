import { audioProxyUrl } from '@/api/media'
import { wait } from '@/ui/action'
import { type PlaybackOptions, playToEnd } from './playback'
import { isAutoplayRefusal, takePlayer } from './players'
import { type SpeechOptions, playTextToSpeech } from './textToSpeech'

interface PlayOptions extends SpeechOptions, Omit<PlaybackOptions, 'onBroken'> {
  /** Called twice for a broken recording: with the player's error, and again because playing failed. */
  onError?: (error: unknown) => void
  /** Reads the text aloud if the recording is missing or broken. */
  fallbackToSpeech?: boolean
  /** Plays from this URL if the recording isn't cached. By default, it plays through the audio proxy. */
  url?: string
}

const pauseBetweenBatches = 500
/** In milliseconds. After this time, the next batch starts while the previous one is still loading. */
const maxBatchTime = 20_000
/** Some browsers open only six connections to a server. Downloads that hang must leave one for the page's requests. */
const maxDownloads = 5

/**
 * Downloads each recording once, through the audio proxy, and keeps the file in memory until the page is closed.
 * Pages queue the paths of their recordings as soon as they know them.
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

  /** Downloads the queued recordings in small batches, so that they don't delay the page's other requests. */
  async processQueue(): Promise<void> {
    if (this.isProcessingQueue) return
    this.isProcessingQueue = true
    while (this.loadingQueue.length) {
      const freeDownloads = maxDownloads - this.loadingPromises.size
      const batch = this.loadingQueue.splice(0, Math.min(this.batchSize, freeDownloads))
      const loading = Promise.all(batch.map((path) => this.loadAudio(path)))
      await Promise.race([loading, wait(maxBatchTime)])
      await wait(pauseBetweenBatches)
    }
    this.isProcessingQueue = false
  }

  createAudio(path: string, url = audioProxyUrl(path)): HTMLAudioElement | null {
    if (!path) return null
    const file = this.cache.get(path)
    return takePlayer(file ? URL.createObjectURL(file) : url)
  }

  /**
   * Plays a recording, or reads the text aloud if there is no path. The promise resolves when the recording has ended,
   * takes too long or has failed. Errors are logged and passed to `onError`.
   */
  async playAudio(path: string | null | undefined, text = '', options: PlayOptions = {}) {
    const { volume = 0.7, rate, fallbackToSpeech = true, onStart, onEnd, onError, signal } = options
    const { getVolume = () => volume } = options
    const speak = async () => {
      if (fallbackToSpeech && text) {
        await this.playTextToSpeech(text, { volume: getVolume(), rate, onStart, onEnd, signal })
      }
    }
    if (signal?.aborted) return
    const player = path && this.createAudio(path, options.url)
    if (!player) return speak()

    const onBroken = (error: unknown) => {
      console.error('Audio playback error event:', error)
      onError?.(error)
      speak().catch(() => {}) // already logged
    }
    try {
      await playToEnd(player, { ...options, getVolume, onBroken })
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
