import { useEffect, useRef, useState } from 'react'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import type { PronunciationResult } from '@/learner/activity-kit/speech/words'
import { useStableCallback } from '@/ui/action'
import { type ConversationMessage, getLineText } from './service'

export type Role = ConversationMessage['role']

const speechDelay = 500
// The next line doesn't wait for the end of a longer recording.
const nextLineDelay = 2000
const endDelay = 1500
const lockDuration = 1000

/** Of two lines with the same role and `order`, learners see only the first. */
const isSameLine = (a: ConversationMessage) => (b: ConversationMessage) =>
  a.id === b.id || (a.order === b.order && a.role === b.role)

interface Options {
  lines: ConversationMessage[]
  /** The learner's role. The conversation starts when the learner has chosen a role. */
  role: Role | undefined
  onEnd: () => void
}

/**
 * Runs a conversation line by line. The partner's lines play automatically, and the learner's lines wait until the
 * learner has spoken.
 */
export function useRolePlay({ lines, role, onEnd }: Options) {
  const [index, setIndex] = useState(0)
  const [visibleLines, setVisibleLines] = useState<ConversationMessage[]>([])
  const [isTyping, setTyping] = useState(false)
  const [pronunciation, setPronunciation] = useState<PronunciationResult>()
  /** The learner's line whose words were all heard. This can happen before the line appears. */
  const [spokenLine, setSpokenLine] = useState<ConversationMessage>()
  const [isLocked, setLocked] = useState(false)
  const lockTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const player = useItemPlayer({ volume: 0.8, fallbackToSpeech: false })
  const hasEnded = index >= lines.length

  const speechTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(
    () => () => {
      clearTimeout(lockTimer.current)
      clearTimeout(speechTimer.current)
    },
    [],
  )

  /** Shows the line at `index` after a short delay. Returns the timer, so that the effect below can cancel it. */
  const showCurrentLine = useStableCallback(() => {
    const line = lines[index]
    if (!role || !lines.length) return
    if (!line) return setTimeout(onEnd, endDelay)
    if (visibleLines.some(isSameLine(line))) return setIndex(index + 1)
    if (line.role !== 'a' && line.role !== 'b') return
    setTyping(true)
    return setTimeout(
      () => {
        setTyping(false)
        setVisibleLines((old) => [...old, line])
      },
      1000 + Math.random() * 1000,
    )
  })
  useEffect(() => {
    const timer = showCurrentLine()
    return () => {
      if (timer) clearTimeout(timer)
      setTyping(false)
    }
  }, [index, role, showCurrentLine])

  const nextOwnLine = lines.slice(index).find((line) => line.role === role)
  const recorder = useSpeechRecorder({
    expectedText: nextOwnLine ? getLineText(nextOwnLine) : '',
    recordingTimeout: 15_000,
    onScoreUpdate: (score) => console.log('Score received:', score),
    onTranscriptionComplete: setPronunciation,
    onComplete: () => setSpokenLine(nextOwnLine),
  })
  const { isRecording, isTranscribing } = recorder
  const isBusy = hasEnded || isLocked || isRecording || isTranscribing

  const lastLine = visibleLines.at(-1)
  const isPartnersTurn =
    lastLine !== undefined && lastLine === lines[index] && lastLine.role !== role
  const playLastLine = useStableCallback(() => {
    const audio = lastLine?.sentence?.audio
    if (audio) void player.play(audio)
  })
  // The microphone would record the partner's voice, so the partner waits until the learner has spoken.
  const canPartnerSpeak = isPartnersTurn && !isRecording && !isTranscribing
  useEffect(() => {
    if (!canPartnerSpeak) return
    // The cleanup doesn't clear this timer, so that the line is played even if the learner has already moved on.
    speechTimer.current = setTimeout(playLastLine, speechDelay)
    const nextLineTimer = setTimeout(() => setIndex(index + 1), nextLineDelay)
    return () => clearTimeout(nextLineTimer)
  }, [canPartnerSpeak, index, playLastLine])
  useEffect(() => {
    if (isRecording) clearTimeout(speechTimer.current)
  }, [isRecording])

  const goToNextLine = useStableCallback(() => {
    if (isBusy || player.isPlaying) return
    setSpokenLine(undefined)
    setLocked(true)
    lockTimer.current = setTimeout(() => setLocked(false), lockDuration)
    setPronunciation(undefined)
    recorder.reset()
    if (index + 1 < lines.length) setIndex(index + 1)
    else onEnd()
  })
  // The learner may have stopped recording by playing a line again.
  const isLineSpoken = lastLine !== undefined && lastLine === spokenLine
  const canContinue = isLineSpoken && !isBusy && !player.isPlaying
  useEffect(() => {
    if (canContinue) goToNextLine()
  }, [canContinue, goToNextLine])

  return {
    visibleLines,
    /** The role whose line appears next, while the typing indicator is shown. */
    typingRole: isTyping ? lines[index]?.role : undefined,
    pronunciation,
    isLocked,
    isStarting: recorder.isStarting,
    isRecording,
    isTranscribing,
    canRecord: !hasEnded && !isLocked,
    canGoToNextLine: !isBusy,
    goToNextLine,
    toggleRecording: () => {
      if (hasEnded || isLocked || isTranscribing) return
      if (isRecording) return void recorder.stopRecording()
      setPronunciation(undefined)
      setSpokenLine(undefined)
      // Stop the partner's voice, because the microphone would record it.
      player.stop()
      void recorder.startRecording()
    },
    playLine: (path: string) => void player.play(path),
  }
}
