import { useEffect, useRef, useState } from 'react'
import { MicrophoneFailure, microphoneMessage } from '@/platform/microphone'
import { useStableCallback } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { recogniseSpeech } from './browserRecognition'
import { scoreSpeech, scoringForm } from './scoring'
import { type SpokenAnswerOptions, useSpokenAnswer } from './spokenAnswer'
import { useTake } from './take'
import type { PronunciationResult } from './words'

/** "local" has clips scored; "webSpeech" is the browser's own recognition, which gives no score. */
type RecognitionService = 'local' | 'webSpeech'

interface Options extends SpokenAnswerOptions {
  expectedText: string
  preferredService?: RecognitionService
  /** Listening stops when nothing was heard for so many milliseconds. */
  inactivityTimeout?: number
  onRecognitionResult?: (result: PronunciationResult) => void
}

const clipLength = 5000

/** Recording types, the best first, with the extension that the scoring service expects for each. */
const extensions: Record<string, string> = {
  'audio/wav': 'wav',
  'audio/mp4': 'm4a',
  'audio/ogg': 'ogg',
  'audio/webm;codecs=opus': 'ogg',
  'audio/webm': 'ogg',
}
const phoneExtension = 'aac'

/** Listens to one sentence at a time, in clips of fixed length, and tells which of its words were heard. */
export function useSpeechRecognition({
  preferredService = 'webSpeech',
  inactivityTimeout = 30_000,
  onRecognitionResult,
  ...options
}: Options) {
  const { expectedText, autoComplete = true } = options

  const { answer, allWords, rate, hear, reset: resetAnswer } = useSpokenAnswer(options)
  const [stage, setStage] = useState<'idle' | 'listening' | 'analyzing'>('idle')
  const [service, setService] = useState<RecognitionService>()
  const begin = useLatestRun()
  const take = useTake()
  const stopRecogniser = useRef<() => void>(undefined)
  const lastActivity = useRef(0)
  const spokenSentence = useRef('')

  const handleText = useStableCallback((text: string) => {
    lastActivity.current = performance.now()
    const { result, isCompleted } = hear(text)
    onRecognitionResult?.(result)
    return isCompleted
  })

  const scoreClip = useStableCallback(async () => {
    setStage('analyzing')
    const counts = begin()
    try {
      const clip = await take.stop()
      if (clip) {
        const name = `recording.${extensions[clip.type] ?? phoneExtension}`
        const scored = await scoreSpeech(scoringForm(clip, name, spokenSentence.current))
        if (!counts()) return
        rate(scored.score)
        if (scored.hypothesis) handleText(scored.hypothesis)
      }
    } catch (error) {
      if (!counts()) return
      console.error('Error processing pronunciation check:', error)
      toast.error(microphoneMessage(error, 'Có lỗi xảy ra khi xử lý âm thanh!'))
    }
    if (counts()) setStage('idle')
  })
  const stopListening = useStableCallback(() => {
    stopRecogniser.current?.()
    stopRecogniser.current = undefined
    if (take.isOpen()) void scoreClip()
    else {
      take.drop()
      setStage('idle')
    }
  })

  const startClip = async () => {
    if (!expectedText) throw new Error('No expected text found for pronunciation check')
    spokenSentence.current = expectedText
    const type = await take.start({
      types: Object.keys(extensions),
      longest: clipLength,
      onLimit: () => void scoreClip(),
    })
    if (type?.startsWith('audio/webm')) {
      toast.warning(
        'Định dạng âm thanh có thể không tương thích hoàn toàn. Nếu gặp lỗi, hãy thử trình duyệt khác.',
      )
    }
    return type !== null
  }
  const startRecogniser = () => {
    stopRecogniser.current = recogniseSpeech((text) => {
      if (handleText(text) && autoComplete) stopListening()
    }, stopListening)
    return true
  }

  const startListening = useStableCallback(
    async (wanted: RecognitionService = preferredService) => {
      if (stage === 'analyzing') return
      stopRecogniser.current?.()
      stopRecogniser.current = undefined
      take.drop()
      setService(wanted)
      try {
        if (!(wanted === 'local' ? await startClip() : startRecogniser())) return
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
    const checks = setInterval(() => {
      if (performance.now() - lastActivity.current >= inactivityTimeout) stopListening()
    }, 1000)
    return () => clearInterval(checks)
  }, [isListening, inactivityTimeout, stopListening])

  /** Also drops a clip that is being recorded or scored; its result would belong to what was before. */
  const reset = useStableCallback((withCorrectWords = false) => {
    begin()
    take.drop()
    stopListening()
    resetAnswer({ keepCorrectWords: !withCorrectWords })
  })

  return {
    ...answer,
    allSampleWords: allWords,
    isListening,
    isAnalyzing: stage === 'analyzing',
    isUsingCheckPronunciation: service === 'local' && stage !== 'idle',
    startListening,
    stopListening,
    reset,
    resetRecognition: reset,
  }
}
