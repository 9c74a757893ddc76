export interface SpeechOptions {
  /** From 0 to 1. */
  volume?: number
  rate?: number
  onStart?: () => void
  onEnd?: () => void
  /** Silences it at once; nothing is called afterwards. */
  signal?: AbortSignal
}

/**
 * In the order in which they will speak. Browsers also forget to report the end of an utterance that
 * nobody holds.
 */
const queue = new Set<SpeechSynthesisUtterance>()
const isNext = (utterance: SpeechSynthesisUtterance) => queue.values().next().value === utterance

/** An iPhone lets a page speak by itself only once it has spoken within a press. */
function unlockSpeech() {
  if (queue.size || !('speechSynthesis' in window)) return
  speechSynthesis.speak(new SpeechSynthesisUtterance(''))
  speechSynthesis.cancel() // some browsers never end an empty text
  window.removeEventListener('click', unlockSpeech, true)
}
window.addEventListener('click', unlockSpeech, true)

const startTimeout = 3

/** Speaks behind what is being spoken already. `onEnd` comes in any case, so that nobody waits forever. */
export function playTextToSpeech(text: string, options: SpeechOptions = {}): Promise<void> {
  const { volume = 0.7, rate = 0.9, onStart, onEnd, signal } = options
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return resolve()
    if (!('speechSynthesis' in window)) {
      console.warn('Speech synthesis not supported')
      onEnd?.()
      return resolve()
    }
    const utterance = new SpeechSynthesisUtterance(text)
    Object.assign(utterance, { lang: 'en-US', volume, rate })

    const finish = (settle: () => void) => {
      clearInterval(startTimer)
      if (queue.delete(utterance)) settle()
    }
    const handleEnd = () => {
      onEnd?.()
      resolve()
    }
    // Where no voice is installed, speech neither starts nor fails.
    let seconds = 0
    const startTimer = setInterval(() => {
      if (isNext(utterance)) seconds += 1
      if (seconds < startTimeout) return
      speechSynthesis.cancel()
      finish(handleEnd)
    }, 1000)

    utterance.addEventListener('start', () => {
      clearInterval(startTimer)
      if (queue.has(utterance)) onStart?.()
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
    queue.add(utterance)
    speechSynthesis.speak(utterance)
  })
}
