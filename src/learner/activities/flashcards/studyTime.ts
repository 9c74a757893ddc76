import { useEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import type { LessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { studyClock } from '@/learner/activity-kit/studyClock'
import { useCourseCacheUpdates } from '@/offline/courseHooks'
import { useAuth } from '@/session/AuthProvider'
import { useStableCallback } from '@/ui/action'

const period = 30_000

/**
 * Tells the course on the device about the lesson as it goes on: that it has started, and every half minute
 * how much longer it was studied.
 */
export function useStudyTime(isReady: boolean, stage: LessonAttempt['stage']) {
  const slug = useAuth().user?.course?.slug
  const [query] = useSearchParams()
  const lessonId = Number(query.get('lesson'))
  const { markLessonStarted, updateStudyTime } = useCourseCacheUpdates()
  const start = useRef(0)
  /** How much of this attempt the course has been told. */
  const told = useRef(0)

  const count = useStableCallback(async (course: string, lesson: number, warning: string) => {
    // A recorded lesson brings its whole study time, so what was told before is taken back.
    const time = stage === 'working' ? Math.floor((studyClock() - start.current) / 1000) : 0
    const seconds = time - told.current
    if (!seconds) return
    told.current = time
    try {
      await updateStudyTime(course, lesson, seconds)
    } catch (error) {
      told.current -= seconds
      console.warn(warning, error)
    }
  })

  useEffect(() => {
    if (!isReady || !slug || !lessonId) return
    start.current = studyClock()
    told.current = 0
    markLessonStarted(slug, lessonId).catch((error: unknown) =>
      console.warn('Failed to mark lesson as started in cache:', error),
    )
    const timer = setInterval(
      () => void count(slug, lessonId, 'Failed to update study time in cache:'),
      period,
    )
    return () => {
      clearInterval(timer)
      void count(slug, lessonId, 'Failed to update final study time in cache:')
    }
  }, [isReady, slug, lessonId, markLessonStarted, count])

  useEffect(() => {
    if (stage === 'finishing' && slug) {
      void count(slug, lessonId, 'Failed to update study time in cache:')
    }
  }, [stage, slug, lessonId, count])
}
