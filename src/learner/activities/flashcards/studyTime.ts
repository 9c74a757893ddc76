import { useEffect, useRef } from 'react'
import { useSearchParams } from 'react-router'
import type { LessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { readStudyClock } from '@/learner/activity-kit/studyClock'
import { useCourseCacheUpdates } from '@/offline/courseHooks'
import { useAuth } from '@/session/AuthProvider'
import { useStableCallback } from '@/ui/action'

const updateInterval = 30_000

/** Marks the lesson as started in the offline copy of the course, and adds the study time every 30 seconds. */
export function useStudyTimeUpdates(isReady: boolean, stage: LessonAttempt['stage']) {
  const slug = useAuth().user?.course?.slug
  const [query] = useSearchParams()
  const lessonId = Number(query.get('lesson'))
  const { markLessonStarted, updateStudyTime } = useCourseCacheUpdates()
  const startTime = useRef(0)
  /** Seconds of this attempt that the offline copy already contains. */
  const countedSeconds = useRef(0)

  const updateCourse = useStableCallback(
    async (courseSlug: string, lesson: number, warning: string) => {
      // When the lesson ends, its result adds the whole study time to the offline copy. Subtract the seconds
      // that were already added during the lesson. Otherwise, they would count twice.
      const studySeconds =
        stage === 'working' ? Math.floor((readStudyClock() - startTime.current) / 1000) : 0
      const newSeconds = studySeconds - countedSeconds.current
      if (!newSeconds) return
      countedSeconds.current = studySeconds
      try {
        await updateStudyTime(courseSlug, lesson, newSeconds)
      } catch (error) {
        countedSeconds.current -= newSeconds
        console.warn(warning, error)
      }
    },
  )

  const isOver = stage === 'finished'
  useEffect(() => {
    if (!isReady || isOver || !slug || !lessonId) return
    startTime.current = readStudyClock()
    countedSeconds.current = 0
    markLessonStarted(slug, lessonId).catch((error: unknown) =>
      console.warn('Failed to mark lesson as started in cache:', error),
    )
    const timer = setInterval(
      () => void updateCourse(slug, lessonId, 'Failed to update study time in cache:'),
      updateInterval,
    )
    return () => {
      clearInterval(timer)
      void updateCourse(slug, lessonId, 'Failed to update final study time in cache:')
    }
  }, [isReady, isOver, slug, lessonId, markLessonStarted, updateCourse])

  useEffect(() => {
    if (stage === 'finishing' && slug) {
      void updateCourse(slug, lessonId, 'Failed to update study time in cache:')
    }
  }, [stage, slug, lessonId, updateCourse])
}
