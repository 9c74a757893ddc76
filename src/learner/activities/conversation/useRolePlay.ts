import { useEffect, useRef, useState } from 'react'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useSpeechRecorder } from '@/learner/activity-kit/speech/recorder'
import type { PronunciationResult } from '@/learner/activity-kit/speech/words'
import { useStableCallback } from '@/ui/action'
import { type ConversationMessage, lineText } from './service'

export type Role = ConversationMessage['role']

const untilSound = 500
const untilNextLine = 2000
const untilEnd = 1500
const lockTime = 1000

const isSameLine = (a: ConversationMessage) => (b: ConversationMessage) =>
  a.id === b.id || (a.order === b.order && a.role === b.role)

interface Options {
  lines: ConversationMessage[]
  /** The learner's; nothing is said before it is chosen. */
  role: Role | undefined
  onEnd: () => void
}

/** A conversation line by line: the other role speaks by itself, the learner's lines wait for the learner. */
export function useRolePlay({ lines, role, onEnd }: Options) {
  const [index, setIndex] = useState(0)
  const [shown, setShown] = useState<ConversationMessage[]>([])
  const [isTyping, setTyping] = useState(false)
  const [heard, setHeard] = useState<PronunciationResult>()
  const [isLocked, setLocked] = useState(false)
  const lock = useRef<ReturnType<typeof setTimeout>>(undefined)
  const player = useItemPlayer({ volume: 0.8, fallbackToSpeech: false })
  const isOver = index >= lines.length

  /** The other's line is about to sound. */
  const sound = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(
    () => () => {
      clearTimeout(lock.current)
      clearTimeout(sound.current)
    },
    [],
  )

  /** Shows the line at the index. What it has planned ends when the index moves on. */
  const play = useStableCallback(() => {
    const line = lines[index]
    if (!role || !lines.length) return
    if (!line) return setTimeout(onEnd, untilEnd)
    if (shown.some(isSameLine(line))) return setIndex(index + 1)
    if (line.role !== 'a' && line.role !== 'b') return
    setTyping(true)
    return setTimeout(
      () => {
        setTyping(false)
        setShown((old) => [...old, line])
      },
      1000 + Math.random() * 1000,
    )
  })
  useEffect(() => {
    const timer = play()
    return () => {
      if (timer) clearTimeout(timer)
      setTyping(false)
    }
  }, [index, role, play])

  const ownLine = lines.slice(index).find((line) => line.role === role)
  const recorder = useSpeechRecorder({
    expectedText: ownLine ? lineText(ownLine) : '',
    recordingTimeout: 15_000,
    onScoreUpdate: (score) => console.log('Score received:', score),
    onTranscriptionComplete: setHeard,
    onComplete: () => goOn(),
  })
  const { isRecording, isTranscribing } = recorder
  const isBusy = isOver || isLocked || isRecording || isTranscribing

  const latest = shown.at(-1)
  const isOthersTurn = latest !== undefined && latest === lines[index] && latest.role !== role
  const speak = useStableCallback(() => {
    const audio = latest?.sentence?.audio
    if (audio) void player.play(audio)
  })
  // The microphone would hear it: the other waits until the learner has spoken.
  const mayOtherSpeak = isOthersTurn && !isRecording && !isTranscribing
  useEffect(() => {
    if (!mayOtherSpeak) return
    // Also heard by a learner who goes on before it begins.
    sound.current = setTimeout(speak, untilSound)
    const next = setTimeout(() => setIndex(index + 1), untilNextLine)
    return () => clearTimeout(next)
  }, [mayOtherSpeak, index, speak])
  useEffect(() => {
    if (isRecording) clearTimeout(sound.current)
  }, [isRecording])

  const goOn = () => {
    if (isBusy || player.isPlaying) return
    setLocked(true)
    lock.current = setTimeout(() => setLocked(false), lockTime)
    setHeard(undefined)
    recorder.reset()
    if (index + 1 < lines.length) setIndex(index + 1)
    else onEnd()
  }

  return {
    shown,
    /** Whose line is about to appear. */
    typing: isTyping ? lines[index]?.role : undefined,
    /** The words of the learner's line that were said so far. */
    heard,
    isLocked,
    isRecording,
    isTranscribing,
    mayRecord: !isOver && !isLocked,
    mayGoOn: !isBusy,
    goOn,
    toggleRecording: () => {
      if (isOver || isLocked || isTranscribing) return
      if (isRecording) return void recorder.stopRecording()
      setHeard(undefined)
      // The microphone would hear it.
      player.stop()
      void recorder.startRecording()
    },
    playLine: (path: string) => void player.play(path),
  }
}
