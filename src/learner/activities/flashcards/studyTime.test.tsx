/*
 * Checks the seconds that `useStudyTimeUpdates` writes to the offline copy of a course, through
 * one lesson and a repeat of it. A small component plays the part of the lesson page, with a
 * button for each stage. The learner starts at 190 seconds, so the expected numbers are 190 plus
 * what the current attempt has added.
 */
import { fireEvent, screen } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import type { LessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { courseService } from '@/offline/courseService'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { useStudyTimeUpdates } from './studyTime'

const stages: LessonAttempt['stage'][] = ['working', 'finishing', 'finished']

function Lesson() {
  const [stage, setStage] = useState(stages[0]!)
  useStudyTimeUpdates(true, stage)
  return stages.map((name) => (
    <button key={name} type="button" onClick={() => setStage(name)}>
      {name}
    </button>
  ))
}
const enterStage = (name: LessonAttempt['stage']) => fireEvent.click(screen.getByText(name))

beforeEach(() => {
  // `setTimeout` stays real, while an hour of study can pass at once.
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
  const waitForStudyTime = (seconds: number) =>
    vi.waitFor(async () => expect(await loadStudyTime()).toBe(seconds), 10_000)
  renderAt('/flashcard/1?lesson=2', <Lesson />)
  // The course's slug comes from the signed-in user, and without it the hook does nothing.
  await vi.waitFor(() => expect(currentUser()).not.toBeNull(), 10_000)
  vi.advanceTimersByTime(65_000)
  // Updates came at 30 and 60 seconds: 190 + 60.
  await waitForStudyTime(250)
  const isHidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  fireEvent(document, new Event('visibilitychange'))
  vi.advanceTimersByTime(3_600_000)
  // The hidden hour doesn't count, but the next update still adds the 5 seconds before it.
  await waitForStudyTime(255)
  enterStage('finishing')
  // The 65 counted seconds are taken off again: 255 - 65.
  await waitForStudyTime(190)

  // The learner studies the same cards again.
  enterStage('finished')
  isHidden.mockRestore()
  fireEvent(document, new Event('visibilitychange'))
  vi.advanceTimersByTime(60_000)
  enterStage('working')
  vi.advanceTimersByTime(30_000)
  // The minute in 'finished' isn't counted, and 'working' starts a new count from 0: 190 + 30.
  await waitForStudyTime(220)
})
