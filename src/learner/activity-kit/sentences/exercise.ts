import { useEffect, useRef, useState } from 'react'
import { useLatePressCheck, useStableCallback } from '@/ui/action'
import { useReloadableState } from '@/ui/reloadableState'
import { useLoadedOnce } from '@/ui/useLoaded'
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
  /** Sorted by their time in the recording. */
  sentences: ListeningSubtitle[]
}

/** Sorts by time, because `order` is wrong for sentences that authors inserted later. */
export const sortByTime = (sentences: ListeningSubtitle[]) =>
  [...sentences].sort((a, b) => a.start_time - b.start_time || a.order - b.order)

/** Returns the sentence's own recording, or its part of the exercise's recording. */
export function getSentenceAudio(
  { audio, start_time, end_time }: ListeningSubtitle,
  exercise: ListeningExercise,
): { path: string; part?: TimeRange } | undefined {
  if (audio) return { path: audio }
  const [from, to] = [Number(start_time), Number(end_time)] // the server may send strings
  if (exercise.audio && to > from) return { path: exercise.audio, part: { from, to } }
}

/** Settings for downloading the recordings in advance. `logLabel` names the exercise in the log. */
export interface AudioPrefetch {
  logLabel: string
}

async function loadExercise(
  id: string,
  audioPrefetch?: AudioPrefetch,
): Promise<SentenceExercise | null> {
  try {
    const [{ data: exercise }, { data: sentences }] = await Promise.all([
      fetchListeningExercise(id),
      fetchListeningSubtitles(id),
    ])
    if (!exercise || !sentences?.length) return null
    if (audioPrefetch) {
      const paths = sentences.map((sentence) => getSentenceAudio(sentence, exercise)?.path)
      prefetchAudio([...new Set(paths)], audioPrefetch.logLabel)
    }
    return { exercise, sentences: sortByTime(sentences) }
  } catch (failure) {
    console.error('Error loading exercise:', failure)
    throw failure
  }
}

/**
 * Loads a listening exercise with its sentences. The data is null if the exercise doesn't exist or has no sentences.
 * With `audioPrefetch`, the recordings are downloaded in advance.
 */
export const useSentenceExercise = (id: string, audioPrefetch?: AudioPrefetch) =>
  useLoadedOnce(id, () => loadExercise(id, audioPrefetch))

export interface ExerciseProgress {
  position: number
  sentence: ListeningSubtitle
  isFirst: boolean
  isLast: boolean
  /** Positions of the sentences that the learner has completed. */
  done: ReadonlySet<number>
  /** Maps the position of each sentence with a right written answer to the accepted text that matched the answer. */
  matchedTexts: Readonly<Record<number, string | undefined>>
  /** Increases with every move, even a move to the current sentence. */
  visitNumber: number
  /** True while the next sentence is about to appear or the result is being saved. Ignore answers during this time. */
  isMovingOn: boolean
  /** True while the result is being saved. The learner can't move to another sentence then. */
  isFinishing: boolean
  moveTo: (position: number) => void
  previous: () => void
  /** Opens the next sentence. Like `nextOrFinish`, it does nothing just after an automatic move. */
  next: () => void
  /** Moves to the next sentence, or finishes the lesson after the last one. */
  nextOrFinish: () => void
  /**
   * Marks the sentence as completed, and calls `nextOrFinish` after the delay unless the learner moves first.
   * `matchedText` is the accepted text that a written answer matched.
   */
  markDoneAndMoveOn: (delay: number, matchedText?: string) => void
}

interface StoredProgress {
  position: number
  done: ReadonlySet<number>
  /** Missing after a reload if a version of the client without this field has stored the progress. */
  matchedTexts?: ExerciseProgress['matchedTexts']
}

/**
 * Keeps the learner's position in an exercise, also after a reload. Call this hook in a child of `ActivityFrame`, which
 * unmounts at the end of the lesson, so that a retry starts with the first sentence.
 */
export function useExerciseProgress(
  sentences: ListeningSubtitle[],
  { stage, finish }: Pick<LessonAttempt, 'stage' | 'finish'>,
): ExerciseProgress {
  const [progress, setProgress] = useReloadableState<StoredProgress>({
    position: 0,
    done: new Set(),
  })
  const { done, matchedTexts = {} } = progress
  const position = Math.min(progress.position, sentences.length - 1) // an author may have deleted sentences
  const [visitNumber, setVisitNumber] = useState(0)
  const [isMovingOn, setMovingOn] = useState(false)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isLast = position === sentences.length - 1
  const isFinishing = stage !== 'working'

  const cancelAutoAdvance = () => {
    clearTimeout(timer.current)
    timer.current = undefined
    setMovingOn(false)
  }
  const moveTo = (newPosition: number) => {
    if (isFinishing || !sentences[newPosition]) return
    cancelAutoAdvance()
    setProgress((old) => ({ ...old, position: newPosition }))
    setVisitNumber((old) => old + 1)
  }
  const nextOrFinish = () => {
    if (!isLast) return moveTo(position + 1)
    cancelAutoAdvance()
    void finish()
  }
  const { noteAutoAdvance, isLatePress } = useLatePressCheck()
  const autoAdvance = useStableCallback(() => {
    noteAutoAdvance()
    nextOrFinish()
  })
  useEffect(() => () => clearTimeout(timer.current), [])

  return {
    position,
    sentence: sentences[position]!,
    isFirst: position === 0,
    isLast,
    done,
    matchedTexts,
    visitNumber,
    isMovingOn: isMovingOn || isFinishing,
    isFinishing,
    moveTo,
    previous: () => moveTo(position - 1),
    next: () => {
      if (!isLatePress()) moveTo(position + 1)
    },
    nextOrFinish: () => {
      if (!isLatePress()) nextOrFinish()
    },
    markDoneAndMoveOn: (delay, matchedText) => {
      setProgress((old) => ({
        ...old,
        done: new Set(old.done).add(position),
        matchedTexts: { ...old.matchedTexts, [position]: matchedText },
      }))
      setMovingOn(true)
      timer.current ??= setTimeout(autoAdvance, delay)
    },
  }
}
