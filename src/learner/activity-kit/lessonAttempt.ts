import { useEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { addresses } from '@/addresses'
import { i18n } from '@/i18n'
import type { Lesson } from '@/records/course'
import type { LessonProgressRecord } from '@/offline/lessonProgress'
import { isRefused, saveLessonResult } from '@/offline/lessonSender'
import { failureMessage } from '@/session/failure'
import { refreshLevel } from '@/session/gamification'
import { updateCurrentUser, currentUser } from '@/session/user'
import { createSameUserCheck } from '@/session/userChange'
import { wait } from '@/ui/action'
import { useIsPageOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { getLessonContentId, getLessonTarget } from '@/records/lessons'
import { useLeave } from './leaving'
import { fetchNextLesson } from './service'
import { readStudyClock } from './studyClock'

interface Options {
  /** Defaults to the lesson in the address. */
  lessonId?: number | string | null
  /** Address to open when no lesson follows. */
  fallback?: string
  /** Logged before the error when the result can't be saved. */
  logMessage?: string
  /** False while the activity loads, so that loading doesn't count as study time. */
  isReady?: boolean
  /** Keeps the activity open if the server refuses the result, so that the learner can finish it again. */
  staysOpenIfRefused?: boolean
  /** Milliseconds to wait before the completion screen appears. */
  completionDelay?: number
}

type Details = Pick<LessonProgressRecord, 'task_id' | 'studied_items'>

export interface LessonAttempt {
  /** "finishing" while the result is being saved: the activity stays visible, but accepts no input. */
  stage: 'working' | 'finishing' | 'finished'
  /** Study time in whole seconds; 0 until the learner finishes. */
  duration: number
  /** Saves the result and shows the completion screen. Further calls do nothing until `restart`. */
  finish: (details?: Details) => Promise<void>
  /** Starts the same lesson again. */
  restart: () => void
  goToNextLesson: () => Promise<void>
}

/** In seconds. The server may refuse a result with a longer study time. */
const longestStudyTime = 86_400

/** Milliseconds to wait for the server at the end of a lesson. */
const maxSavingTime = 5000

/** Sends the result and updates the user's data. Returns the failure if the server hasn't saved the result. */
async function sendProgress(
  progress: LessonProgressRecord,
  logMessage: string,
): Promise<{ failure?: unknown }> {
  const isSameUser = createSameUserCheck()
  const getRecentLessonId = () => currentUser()?.recently_accessed_lesson?.id
  const previousLessonId = getRecentLessonId()
  const { lesson, failure } = await saveLessonResult(progress)
  if (failure) {
    console.error(logMessage, failure)
    if (isRefused(failure)) toast.error(failureMessage(failure))
    return { failure }
  }
  if (!isSameUser()) return {}
  const hasOpenedAnotherLesson = getRecentLessonId() !== previousLessonId
  if (lesson && !hasOpenedAnotherLesson) {
    updateCurrentUser(progress.user_id, { recently_accessed_lesson: lesson })
  }
  refreshLevel()
  return {}
}

/** Saves the result. Without a response from the server, the result stays on the device and is sent later. */
async function recordProgress(progress: LessonProgressRecord, logMessage: string) {
  const timeout = wait(maxSavingTime).then(() => ({ failure: new Error('Saving timed out') }))
  const { failure } = await Promise.race([sendProgress(progress, logMessage), timeout])
  const wasRefused = isRefused(failure)
  if (failure && !wasRefused) toast.info(i18n.t('standardPages:completion.kept'))
  return { wasRefused }
}

const toRecentLesson = ({ id, topic_id, name, type, description, thumbnail, order }: Lesson) => ({
  id,
  topic_id,
  name,
  type,
  description,
  thumbnail,
  order,
})

const initialState: Pick<LessonAttempt, 'stage' | 'duration'> = { stage: 'working', duration: 0 }

/** Measures the study time of a lesson, saves the result at the end and opens the next lesson. */
export function useLessonAttempt(options: Options = {}): LessonAttempt {
  const {
    fallback = addresses.lessons,
    logMessage = 'Error creating lesson progress:',
    isReady = true,
    staysOpenIfRefused = false,
    completionDelay = 0,
  } = options
  const leave = useLeave()
  const isPageOpen = useIsPageOpen()
  const [query] = useSearchParams()
  const same_lesson = query.get('same_lesson') ?? 'false'
  const lessonId = options.lessonId === undefined ? query.get('lesson') : options.lessonId

  const [{ stage, duration }, setState] = useState(initialState)
  const startTime = useRef(0)
  useEffect(() => void (startTime.current = readStudyClock()), [isReady])
  const hasFinished = useRef(false)

  const finish = async (details?: Details) => {
    if (hasFinished.current) return
    hasFinished.current = true
    const study_time = Math.min(
      Math.floor((readStudyClock() - startTime.current) / 1000),
      longestStudyTime,
    )
    setState({ stage: 'finishing', duration: study_time })
    const user_id = currentUser()?.id
    if (lessonId && user_id) {
      const progress = {
        ...details,
        user_id,
        lesson_id: lessonId,
        study_time,
        completed: 1,
      } as const
      const { wasRefused } = await recordProgress(progress, logMessage)
      if (wasRefused && staysOpenIfRefused) {
        hasFinished.current = false
        return setState(initialState)
      }
    }
    if (completionDelay) await wait(completionDelay)
    setState({ stage: 'finished', duration: study_time })
  }

  const restart = () => {
    hasFinished.current = false
    startTime.current = readStudyClock()
    setState(initialState)
  }

  const openLesson = (next: Lesson) => {
    restart()
    const user = currentUser()
    if (user) updateCurrentUser(user.id, { recently_accessed_lesson: toRecentLesson(next) })
    const activityPage = getLessonTarget(next)
    if (!activityPage) return leave(addresses.lessons)
    const contentId = getLessonContentId(next)
    if (contentId !== undefined) {
      return leave(activityPage.address(contentId, { lesson: next.id, same_lesson }))
    }
    // An empty list means that the next lesson has no content yet. This page then stays open.
    if (!next[`${activityPage.content}s`]) return leave(fallback)
  }

  const goToNextLesson = async () => {
    if (!lessonId) return leave(addresses.lessons)
    const next = await fetchNextLesson(lessonId, { same_lesson }).then(
      ({ data }) => data,
      () => null,
    )
    const hasRestarted = !hasFinished.current
    if (!isPageOpen() || hasRestarted) return
    if (next) openLesson(next)
    else leave(fallback)
  }

  return { stage, duration, finish, restart, goToNextLesson }
}
