import { useEffect, useRef, useState } from 'react'
import { isNative } from '@/platform/bridge'
import { microphoneErrorMessage } from '@/platform/microphone'
import { useStableCallback } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { type SpokenAnswerOptions, useSpokenAnswer } from './spokenAnswer'
import { useMicrophone } from './useMicrophone'
import { useTranscriptionJob } from './transcription'
import type { PronunciationResult } from './words'

interface Options extends SpokenAnswerOptions {
  onTranscriptionComplete?: (result: PronunciationResult) => void
  /** Maximum length of a recording in milliseconds. */
  recordingTimeout?: number
  /** Milliseconds of silence after speech that end a recording. The phone shell can't measure silence. */
  silenceTimeout?: number
}

const stopFailed = 'Có lỗi xảy ra khi dừng ghi âm!'
const processingFailed = 'Có lỗi xảy ra khi xử lý âm thanh!'

const recordingTypes = ['audio/wav', 'audio/mp4', 'audio/webm;codecs=opus']

/** Records spoken answers, sends them for scoring and compares them with the expected text. */
export function useSpeechRecorder({
  onTranscriptionComplete,
  recordingTimeout = 10_000,
  silenceTimeout = 2000,
  ...options
}: Options = {}) {
  const {
    answer,
    updateScore,
    addTranscript,
    clearResult,
    reset: resetAnswer,
  } = useSpokenAnswer(options)
  const job = useTranscriptionJob()
  const [stage, setStage] = useState<'idle' | 'recording' | 'ending'>('idle')
  const latestStage = useRef(stage) // a second press can come before the next render
  const changeStage = (next: typeof stage) => {
    latestStage.current = next
    setStage(next)
  }
  const startRun = useLatestRunCheck()
  const microphone = useMicrophone()

  const stopRecording = useStableCallback(async () => {
    if (latestStage.current !== 'recording') return
    changeStage('ending')
    const isLatestRun = startRun()
    const clip = await microphone.stop().catch((error: unknown) => {
      console.error('Error stopping recording:', error)
      toast.error(microphoneErrorMessage(error, stopFailed))
    })
    if (!isLatestRun()) return
    changeStage('idle')
    if (!clip) return
    await job.uploadAudio(clip, options.expectedText).catch((error: unknown) => {
      console.error('Error processing recorded audio:', error)
      // In the phone shell, a failed upload shows the same message as a failed stop.
      toast.error(isNative() ? stopFailed : processingFailed)
    })
  })
  const startRecording = useStableCallback(async () => {
    if (latestStage.current !== 'idle' || job.isLoading) return
    clearResult()
    job.cancelJob()
    changeStage('recording')
    try {
      await microphone.start({
        types: recordingTypes,
        longest: recordingTimeout,
        silence: silenceTimeout,
        onShouldStop: () => void stopRecording(),
      })
    } catch (failure) {
      changeStage('idle')
      console.error('Error starting recording:', failure)
      toast.error(microphoneErrorMessage(failure))
    }
  })

  /** Discards the current recording and all recognised words. */
  const reset = useStableCallback(() => {
    startRun()
    changeStage('idle')
    microphone.discard()
    job.cancelJob()
    resetAnswer({ keepCorrectWords: false })
  })

  const handleResult = useStableCallback(() => {
    const { transcript, score } = job
    if (!transcript) return
    const { result } = addTranscript(transcript)
    updateScore(score)
    onTranscriptionComplete?.({ ...result, score })
  })
  useEffect(() => {
    if (job.isCompleted) handleResult()
  }, [job.isCompleted, handleResult])
  useEffect(() => {
    if (job.isFailed) toast.error(job.error || processingFailed)
  }, [job.isFailed, job.error])

  return {
    ...answer,
    /** True from the press on, also while `isStarting`. */
    isRecording: stage === 'recording',
    isStarting: microphone.isStarting,
    /** True while a recording is being scored. A new recording can't start then. */
    isTranscribing: stage === 'ending' || job.isLoading,
    startRecording,
    stopRecording,
    reset,
  }
}
