/** The DOM types of TypeScript don't include speech recognition. */
interface SpeechRecogniser extends EventTarget {
  continuous: boolean
  interimResults: boolean
  lang: string
  start: () => void
  stop: () => void
}

interface ResultEvent extends Event {
  resultIndex: number
  results: SpeechRecognitionResultList
}

declare global {
  interface Window {
    SpeechRecognition?: new () => SpeechRecogniser
    webkitSpeechRecognition?: new () => SpeechRecogniser
  }
}

/** Recognition can be started again after these errors. Other errors would only occur again. */
const temporaryErrors = ['no-speech', 'aborted']

/**
 * Listens until the returned function is called or recognition fails. `onText` receives the whole text so far, in which
 * words can be repeated, because interim results come again as final results.
 */
export function recognizeSpeech(onText: (text: string) => void, onGiveUp: () => void): () => void {
  const Recogniser = window.SpeechRecognition ?? window.webkitSpeechRecognition
  if (!Recogniser) throw new Error('Web Speech API is not supported in this browser')
  const recogniser = new Recogniser()
  recogniser.continuous = true
  recogniser.interimResults = true
  recogniser.lang = 'en-US'

  let isListening = true
  let textWithRepetitions = ''
  recogniser.addEventListener('result', (event) => {
    if (!isListening) return
    const { results, resultIndex } = event as ResultEvent
    const changedResults = Array.from(results).slice(resultIndex)
    // Only the words that occur in the text matter, so repetitions do no harm.
    textWithRepetitions += ` ${changedResults.map((result) => result[0]?.transcript ?? '').join('')}`
    onText(textWithRepetitions)
  })
  recogniser.addEventListener('error', (event) => {
    if (!isListening || temporaryErrors.includes((event as Event & { error: string }).error)) return
    isListening = false
    console.error('Speech recognition error:', event)
    onGiveUp()
  })
  // Browsers stop listening after a while, so start again.
  recogniser.addEventListener('end', () => {
    if (isListening) recogniser.start()
  })
  recogniser.start()
  return () => {
    isListening = false
    recogniser.stop()
  }
}
