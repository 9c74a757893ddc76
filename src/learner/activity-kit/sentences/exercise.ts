import { useEffect, useRef, useState } from 'react'
import { useLoaded } from '@/ui/useLoaded'
import type { TimeRange } from '@/ui/timeRange'
import { prefetchAudio } from '../audio/prefetch'
import type { LessonAttempt } from '../lessonAttempt'
import {
  type ListeningExercise,
  type ListeningSubtitle,
  fetchListeningExercise,
  fetchListeningSubtitles,
} from './service'

export interface SentenceExercise {
  exercise: ListeningExercise
  /** In the order in which they are heard. */
  sentences: ListeningSubtitle[]
}

/** A line written later has its place in the recording, not behind the others. */
export const inOrderOfTime = (sentences: ListeningSubtitle[]) =>
  [...sentences].sort((a, b) => a.start_time - b.start_time || a.order - b.order)

/** A sentence without a recording of its own is heard in the exercise's. */
export function soundOf(
  { audio, start_time, end_time }: ListeningSubtitle,
  exercise: ListeningExercise,
): { path: string; part?: TimeRange } | undefined {
  if (audio) return { path: audio }
  const [from, to] = [Number(start_time), Number(end_time)] // they may come as text
  if (exercise.audio && to > from) return { path: exercise.audio, part: { from, to } }
}

async function loadExercise(id: string, activityName?: string): Promise<SentenceExercise | null> {
  try {
    const [{ data: exercise }, { data: sentences }] = await Promise.all([
      fetchListeningExercise(id),
      fetchListeningSubtitles(id),
    ])
    if (!exercise || !sentences?.length) return null
    if (activityName) {
      const paths = sentences.map((sentence) => soundOf(sentence, exercise)?.path)
      prefetchAudio([...new Set(paths)], activityName)
    }
    return { exercise, sentences: inOrderOfTime(sentences) }
  } catch (failure) {
    console.error('Error loading exercise:', failure)
    throw failure
  }
}

/**
 * A listening exercise with its sentences; null when there is none or it has no sentences. An activity
 * that plays them names itself, and they are fetched ahead.
 */
export const useSentenceExercise = (id: string, activityName?: string) =>
  useLoaded(id, () => loadExercise(id, activityName))

export interface SentenceSteps {
  position: number
  sentence: ListeningSubtitle
  isFirst: boolean
  isLast: boolean
  /** Positions of the sentences that the learner got right. */
  done: ReadonlySet<number>
  /** Grows with every move, also one to the sentence that is current already. */
  visit: number
  /** The next step follows by itself, or the lesson is being recorded: no answer is taken. */
  isMovingOn: boolean
  /** The lesson is being recorded; nothing moves any more. */
  isEnding: boolean
  moveTo: (position: number) => void
  previous: () => void
  next: () => void
  /** Moves to the next sentence; after the last one it finishes the lesson. */
  goOn: () => void
  /** Marks the current sentence as done and goes on by itself after a while, unless the learner moves. */
  markDone: (delay: number) => void
}

/**
 * The way through the sentences of an exercise. It belongs to one attempt: use it in the component that
 * makes way for the completion screen, so that a retry begins anew.
 */
export function useSentenceSteps(
  sentences: ListeningSubtitle[],
  { stage, finish }: Pick<LessonAttempt, 'stage' | 'finish'>,
): SentenceSteps {
  const [{ position, visit }, setPosition] = useState({ position: 0, visit: 0 })
  const [done, setDone] = useState<ReadonlySet<number>>(new Set())
  const [isMovingOn, setMovingOn] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isLast = position === sentences.length - 1
  const isEnding = stage !== 'working'

  const cancelAutoAdvance = () => {
    clearTimeout(timer.current)
    timer.current = undefined
    setMovingOn(false)
  }
  const moveTo = (newPosition: number) => {
    if (isEnding || !sentences[newPosition]) return
    cancelAutoAdvance()
    setPosition(({ visit }) => ({ position: newPosition, visit: visit + 1 }))
  }
  const goOn = () => {
    if (!isLast) return moveTo(position + 1)
    cancelAutoAdvance()
    void finish()
  }
  const latestGoOn = useRef(goOn)
  latestGoOn.current = goOn
  useEffect(() => () => clearTimeout(timer.current), [])

  return {
    position,
    sentence: sentences[position]!,
    isFirst: position === 0,
    isLast,
    done,
    visit,
    isMovingOn: isMovingOn || isEnding,
    isEnding,
    moveTo,
    previous: () => moveTo(position - 1),
    next: () => moveTo(position + 1),
    goOn,
    markDone: (delay) => {
      setDone((old) => new Set(old).add(position))
      setMovingOn(true)
      timer.current ??= setTimeout(() => latestGoOn.current(), delay)
    },
  }
}
