import { fireEvent, screen } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { LessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { courseService } from '@/offline/courseService'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { useStudyTimeUpdates } from './studyTime'

function Lesson() {
  const [stage, setStage] = useState<LessonAttempt['stage']>('working')
  useStudyTimeUpdates(true, stage)
  return (
    <button type="button" onClick={() => setStage('finishing')}>
      Finish
    </button>
  )
}

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'performance'] })
  return () => vi.useRealTimers()
})

test('adds study time to the offline copy during the lesson, and subtracts it again when the lesson’s result is saved', async () => {
  connectLocalServer()
  await signInAs('learner') // This learner has already studied the lesson for 190 seconds.
  await courseService.getById(1)
  const loadStudyTime = async () => {
    const { data } = await courseService.getById(1, { strategy: 'cache-only' })
    return data!.units![0]!.topics![0]!.lessons![1]!.lesson_progresses![0]!.study_time
  }
  renderAt('/flashcard/1?lesson=2', <Lesson />)
  await vi.waitFor(() => expect(currentUser()).not.toBeNull())
  vi.advanceTimersByTime(65_000)
  await vi.waitFor(async () => expect(await loadStudyTime()).toBe(250))
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  fireEvent(document, new Event('visibilitychange'))
  vi.advanceTimersByTime(3_600_000)
  await vi.waitFor(async () => expect(await loadStudyTime()).toBe(255))
  fireEvent.click(screen.getByRole('button'))
  await vi.waitFor(async () => expect(await loadStudyTime()).toBe(190))
})
