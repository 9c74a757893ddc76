import { fireEvent, screen } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { LessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { courseService } from '@/offline/courseService'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { useStudyTime } from './studyTime'

function Lesson() {
  const [stage, setStage] = useState<LessonAttempt['stage']>('working')
  useStudyTime(true, stage)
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

test('the course hears of the time as it passes, until a recorded lesson brings all of it', async () => {
  connectLocalServer()
  await signInAs('learner') // who has studied the lesson for 190 seconds
  await courseService.getById(1)
  const time = async () => {
    const { data } = await courseService.getById(1, { strategy: 'cache-only' })
    return data!.units![0]!.topics![0]!.lessons![1]!.lesson_progresses![0]!.study_time
  }
  renderAt('/flashcard/1?lesson=2', <Lesson />)
  await vi.waitFor(() => expect(currentUser()).not.toBeNull())
  vi.advanceTimersByTime(65_000)
  await vi.waitFor(async () => expect(await time()).toBe(250))
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  fireEvent(document, new Event('visibilitychange'))
  vi.advanceTimersByTime(3_600_000)
  await vi.waitFor(async () => expect(await time()).toBe(255))
  fireEvent.click(screen.getByRole('button'))
  await vi.waitFor(async () => expect(await time()).toBe(190))
})
