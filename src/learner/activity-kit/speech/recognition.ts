/*
 * Turns a learner's speech into matched words along one of two paths. With 'webSpeech', the
 * browser's recogniser hands its texts to `handleText` as they arrive. With 'local', a recorded
 * clip goes to the scoring service, and the hypothesis that comes back takes the same route. The
 * stage moves from 'idle' to 'listening' and, for clips, through 'analyzing' back to 'idle'. A run
 * check drops a scoring result once a later run or a reset has overtaken it.
 */
import { useEffect, useRef, useState } from 'react'
import { MicrophoneFailure, microphoneErrorMessage } from '@/platform/microphone'
import { useStableCallback } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { recognizeSpeech } from './browserRecognition'
import { scoreSpeech, createScoringForm } from './scoring'
import { type SpokenAnswerOptions, useSpokenAnswer } from './spokenAnswer'
import { useMicrophone } from './useMicrophone'
import type { PronunciationResult } from './words'

/** "local" sends recorded clips for scoring. "webSpeech" uses the browser's speech recognition, without a score. */
type RecognitionService = 'local' | 'webSpeech'

interface Options extends SpokenAnswerOptions {
  expectedText: string
  preferredService?: RecognitionService
  /** Listening stops after this many milliseconds without speech. */
  inactivityTimeout?: number
  onRecognitionResult?: (result: PronunciationResult) => void
}

const clipLength = 5000

/** Accepted MIME types, the preferred ones first, with the file extensions that the scoring service expects. */
const extensions: Record<string, string> = {
  'audio/wav': 'wav',
  'audio/mp4': 'm4a',
  'audio/ogg': 'ogg',
  'audio/webm;codecs=opus': 'ogg',
  'audio/webm': 'ogg',
}
/**
 * Used when a clip's type is not a key of `extensions`: 'audio/aac', for example, gives
 * "recording.aac".
 */
const phoneExtension = 'aac'

/** Listens to a spoken sentence and returns which of its words were recognised. */
export function useSpeechRecognition({
  preferredService = 'webSpeech',
  inactivityTimeout = 30_000,
  onRecognitionResult,
  ...options
}: Options) {
  const { expectedText, autoComplete = true } = options

  const {
    answer,
    allWords,
    updateScore,
    addTranscript,
    reset: resetAnswer,
  } = useSpokenAnswer(options)
  const [stage, setStage] = useState<'idle' | 'listening' | 'analyzing'>('idle')
  const [service, setService] = useState<RecognitionService>()
  const startRun = useLatestRunCheck()
  const microphone = useMicrophone()
  const stopRecogniser = useRef<() => void>(undefined)
  const lastActivity = useRef(0)
  // The text as it was when the clip started. `expectedText` can change while the clip is recorded
  // or stopped, but the score must refer to the sentence that the learner was asked to say.
  const spokenSentence = useRef('')

  // Both services end up here. Each text also renews the inactivity limit, and the return value
  // tells the recogniser's callback whether it may stop.
  const handleText = useStableCallback((text: string) => {
    lastActivity.current = performance.now()
    const { result, isCompleted } = addTranscript(text)
    onRecognitionResult?.(result)
    return isCompleted
  })

  const scoreClip = useStableCallback(async () => {
    setStage('analyzing')
    // Taken before the first wait, so that a reset during either wait below makes this run
    // outdated.
    const isLatestRun = startRun()
    try {
      const clip = await microphone.stop()
      if (!isLatestRun()) return
      if (clip) {
        const name = `recording.${extensions[clip.type] ?? phoneExtension}`
        const response = await scoreSpeech(createScoringForm(clip, name, spokenSentence.current))
        if (!isLatestRun()) return
        updateScore(response.score)
        if (response.hypothesis) handleText(response.hypothesis)
      }
    } catch (error) {
      if (!isLatestRun()) return
      console.error('Error processing pronunciation check:', error)
      toast.error(microphoneErrorMessage(error, 'Có lỗi xảy ra khi xử lý âm thanh!'))
    }
    // After a reset, the stage belongs to whatever came next, so an outdated run must not touch
    // it.
    if (isLatestRun()) setStage('idle')
  })
  const stopListening = useStableCallback(() => {
    stopRecogniser.current?.()
    stopRecogniser.current = undefined
    // An open microphone means that there is a clip to score. `scoreClip` then sets the stage
    // itself.
    if (microphone.isOpen()) void scoreClip()
    else {
      microphone.discard()
      setStage('idle')
    }
  })

  const startClip = async () => {
    if (!expectedText) throw new Error('No expected text found for pronunciation check')
    spokenSentence.current = expectedText
    const type = await microphone.start({
      types: Object.keys(extensions),
      longest: clipLength,
      onShouldStop: () => void scoreClip(),
    })
    // The warning is kept on purpose, although WebM recordings are scored as usual.
    if (type?.startsWith('audio/webm')) {
      toast.warning(
        'Định dạng âm thanh có thể không tương thích hoàn toàn. Nếu gặp lỗi, hãy thử trình duyệt khác.',
      )
    }
    // On null, `startListening` returns without entering 'listening' and without an error message.
    return type !== null
  }
  const startRecogniser = () => {
    stopRecogniser.current = recognizeSpeech((text) => {
      // `handleText` has to come first in the condition. With `autoComplete` off, the other order
      // would skip it and lose the text.
      if (handleText(text) && autoComplete) stopListening()
    }, stopListening)
    return true
  }

  const startListening = useStableCallback(
    async (requestedService: RecognitionService = preferredService) => {
      if (stage === 'analyzing') return
      stopRecogniser.current?.()
      stopRecogniser.current = undefined
      microphone.discard()
      setService(requestedService)
      try {
        if (!(requestedService === 'local' ? await startClip() : startRecogniser())) return
        // Set before the stage changes, because the inactivity check below would otherwise measure
        // from the previous session, or from 0 in the first one.
        lastActivity.current = performance.now()
        setStage('listening')
      } catch (failure) {
        setStage('idle')
        console.error('Error initializing speech recognition:', failure)
        if (failure instanceof MicrophoneFailure) toast.error(failure.message)
        toast.error('Speech recognition is not available on this device or browser')
      }
    },
  )

  useEffect(() => () => stopRecogniser.current?.(), [])

  const isListening = stage === 'listening'
  useEffect(() => {
    if (!isListening) return
    // Checks once a second, so listening can end up to about a second late. With a limit of 30,000
    // ms and the last speech 400 ms after a check, the check at 29,600 ms passes and the one at
    // 30,600 ms stops.
    const inactivityTimer = setInterval(() => {
      if (performance.now() - lastActivity.current >= inactivityTimeout) stopListening()
    }, 1000)
    return () => clearInterval(inactivityTimer)
  }, [isListening, inactivityTimeout, stopListening])

  /** Also discards a clip that is being recorded or scored, because its result would arrive after the reset. */
  const reset = useStableCallback((withCorrectWords = false) => {
    // The order matters. `startRun` outdates a clip that is being scored, and the microphone is
    // discarded before `stopListening`, which would send the clip of an open microphone for
    // scoring.
    startRun()
    microphone.discard()
    stopListening()
    // The flag is inverted here: `reset()` keeps the correct words, and `reset(true)` clears them
    // too.
    resetAnswer({ keepCorrectWords: !withCorrectWords })
  })

  return {
    ...answer,
    allSampleWords: allWords,
    isListening,
    isStarting: microphone.isStarting,
    isAnalyzing: stage === 'analyzing',
    isUsingCheckPronunciation: service === 'local' && stage !== 'idle',
    startListening,
    stopListening,
    reset,
    resetRecognition: reset,
  }
}
