/** The part of the browser's own speech recognition that is used here; the standard types lack it. */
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

/** After these the browser may listen again; any other failure would only repeat. */
const temporaryErrors = ['no-speech', 'aborted']

/**
 * Listens until the returned function is called or the browser gives up, and reports each time all that
 * was heard so far. Interim results come again as final ones, so words repeat.
 */
export function recogniseSpeech(onText: (text: string) => void, onGiveUp: () => void): () => void {
  const Recogniser = window.SpeechRecognition ?? window.webkitSpeechRecognition
  if (!Recogniser) throw new Error('Web Speech API is not supported in this browser')
  const recogniser = new Recogniser()
  recogniser.continuous = true
  recogniser.interimResults = true
  recogniser.lang = 'en-US'

  let isListening = true
  let text = ''
  recogniser.addEventListener('result', (event) => {
    if (!isListening) return
    const { results, resultIndex } = event as ResultEvent
    const newResults = Array.from(results).slice(resultIndex)
    text += ` ${newResults.map((result) => result[0]?.transcript ?? '').join('')}`
    onText(text)
  })
  recogniser.addEventListener('error', (event) => {
    if (!isListening || temporaryErrors.includes((event as Event & { error: string }).error)) return
    isListening = false
    console.error('Speech recognition error:', event)
    onGiveUp()
  })
  // Browsers end it by themselves after a while.
  recogniser.addEventListener('end', () => {
    if (isListening) recogniser.start()
  })
  recogniser.start()
  return () => {
    isListening = false
    recogniser.stop()
  }
}
