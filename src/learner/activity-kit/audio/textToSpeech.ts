export interface SpeechOptions {
  /** From 0 to 1. */
  volume?: number
  rate?: number
  onStart?: () => void
  onEnd?: () => void
  /** Stops the speech without calling any callback. */
  signal?: AbortSignal
}

/**
 * Utterances in the order in which they will be spoken. The references also keep the browser from deleting an
 * utterance before its "end" event.
 */
const queue = new Set<SpeechSynthesisUtterance>()
const isNext = (utterance: SpeechSynthesisUtterance) => queue.values().next().value === utterance

/**
 * Some iPhones ignore `lang` and read English with the voice of the phone's language, unless they get a `voice`. Their
 * other English voices include jokes, so the name decides.
 */
const findVoice = () =>
  speechSynthesis.getVoices?.().find(({ name }) => name === 'Samantha') ?? null

/** Speaks an empty text during the first press. After that, iPhones also allow speech that starts without a press. */
function unlockSpeech() {
  if (queue.size || !('speechSynthesis' in window)) return
  findVoice() // the first call only makes the browser load its list of voices
  speechSynthesis.speak(new SpeechSynthesisUtterance(''))
  speechSynthesis.cancel() // some browsers never finish an empty text
  window.removeEventListener('click', unlockSpeech, true)
}
window.addEventListener('click', unlockSpeech, true)

const startTimeoutSeconds = 3

/** Returns a duration in seconds that the speech can't exceed, even with pauses on a slow network. */
const getMaxDuration = (text: string, rate: number) => (20 + text.length / 8) / rate

/** Reads a text aloud after all earlier texts. `onEnd` is also called if the browser can't speak. */
export function playTextToSpeech(text: string, options: SpeechOptions = {}): Promise<void> {
  const { volume = 0.7, rate = 0.9, onStart, onEnd, signal } = options
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return resolve()
    const handleEnd = () => {
      onEnd?.()
      resolve()
    }
    if (!('speechSynthesis' in window)) {
      console.warn('Speech synthesis not supported')
      return handleEnd()
    }
    let utterance: SpeechSynthesisUtterance
    try {
      utterance = new SpeechSynthesisUtterance(text)
      Object.assign(utterance, { lang: 'en-US', voice: findVoice(), volume, rate })
      speechSynthesis.speak(utterance)
    } catch (error) {
      console.error('Critical speech synthesis error:', error)
      return handleEnd()
    }
    queue.add(utterance)

    const finish = (settle: () => void) => {
      clearInterval(timer)
      if (queue.delete(utterance)) settle()
    }
    // Some browsers never fire "start" if no voice is installed, or never fire "end" if something interrupts the speech.
    let [seconds, maxSeconds] = [0, startTimeoutSeconds]
    const timer = setInterval(() => {
      if (isNext(utterance)) seconds += 1
      if (seconds < maxSeconds) return
      speechSynthesis.cancel()
      finish(handleEnd)
    }, 1000)

    utterance.addEventListener('start', () => {
      if (!queue.has(utterance)) return
      // Browsers speak one text at a time, so the earlier ones have ended, even if no "end" event was fired.
      for (const earlier of queue) {
        if (earlier === utterance) break
        earlier.dispatchEvent(new Event('end'))
      }
      ;[seconds, maxSeconds] = [0, getMaxDuration(text, rate)]
      onStart?.()
    })
    utterance.addEventListener('end', () => finish(handleEnd))
    utterance.addEventListener('error', (event) =>
      finish(() => {
        console.error('Speech synthesis error:', event)
        onEnd?.()
        reject(new Error(event.error))
      }),
    )
    signal?.addEventListener('abort', () =>
      finish(() => {
        speechSynthesis.cancel()
        resolve()
      }),
    )
  })
}
