import { useEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import type { LessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { useCourseCacheUpdates } from '@/offline/courseHooks'
import { useAuth } from '@/session/AuthProvider'
import { useStable } from '@/ui/action'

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
  /** Up to when the time is counted. */
  const counted = useRef(0)
  const finishing = useRef(0)

  const count = useStable(async (course: string, lesson: number, warning: string) => {
    const seconds = Math.floor((performance.now() - counted.current) / 1000)
    if (seconds <= 0) return
    counted.current += seconds * 1000
    try {
      await updateStudyTime(course, lesson, seconds)
    } catch (error) {
      counted.current -= seconds * 1000
      console.warn(warning, error)
    }
  })

  useEffect(() => {
    if (!isReady || !slug || !lessonId) return
    counted.current = performance.now()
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

  // A recorded lesson brings its whole study time, which takes the place of what was counted so far.
  useEffect(() => {
    if (stage === 'finishing') finishing.current = performance.now()
    if (stage === 'finished') counted.current = finishing.current
  }, [stage])
}
