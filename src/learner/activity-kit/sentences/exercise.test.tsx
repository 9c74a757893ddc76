import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import type { LessonAttempt } from '../lessonAttempt'
import { useSentenceExercise, useSentenceSteps } from './exercise'
import type { ListeningSubtitle } from './service'

afterEach(() => vi.useRealTimers())

test('sorts the sentences by time, and returns null for an exercise without sentences', async () => {
  const { store } = connectLocalServer()
  await signInAs('learner')
  const lines = store.table<ListeningSubtitle>('listening_subtitles')
  const [first, second] = lines.all()
  lines.update(first!.id, { start_time: second!.start_time + 1 })
  const { result, rerender } = renderHook(({ id }) => useSentenceExercise(id), {
    initialProps: { id: '1' },
  })
  await waitFor(() => expect(result.current.data?.sentences[0]?.id).toBe(second!.id))
  for (const line of lines.all()) lines.remove(line.id)
  rerender({ id: '2' })
  await waitFor(() => expect(result.current.data).toBeNull())
})

const sentences = [1, 2, 3].map((id) => ({ id, order: id, start_time: id, end_time: id + 1 }))

function renderSteps() {
  vi.useFakeTimers()
  const finish = vi.fn(async () => {})
  const attempt = (stage: LessonAttempt['stage']) => ({ stage, finish })
  const hook = renderHook((lesson) => useSentenceSteps(sentences, lesson), {
    initialProps: attempt('working'),
  })
  return {
    finish,
    steps: () => hook.result.current,
    setStage: (stage: LessonAttempt['stage']) => hook.rerender(attempt(stage)),
    wait: (ms: number) =>
      act(() => {
        vi.advanceTimersByTime(ms)
      }),
  }
}

test('moves on after a completed sentence, and finishes the lesson once after the last one', () => {
  const { steps, wait, finish, setStage } = renderSteps()
  act(() => steps().markDone(1500))
  expect(steps().isMovingOn).toBe(true)
  wait(1499)
  expect(steps().position).toBe(0)
  wait(1)
  expect(steps()).toMatchObject({ position: 1, isMovingOn: false, done: new Set([0]) })

  act(() => steps().next())
  act(() => steps().markDone(1500))
  act(() => steps().nextOrFinish())
  wait(5000)
  expect(finish).toHaveBeenCalledOnce()

  // The position must not change while the result is being saved.
  setStage('finishing')
  act(() => steps().previous())
  expect(steps()).toMatchObject({ position: 2, isMovingOn: true })
})

test('cancels the automatic move when the learner moves first', () => {
  const { steps, wait } = renderSteps()
  act(() => steps().next())
  act(() => steps().markDone(1500))
  act(() => steps().previous())
  expect(steps().isMovingOn).toBe(false)
  wait(5000)
  expect(steps().position).toBe(0)
  const { visitNumber } = steps()
  act(() => steps().previous())
  expect(steps().visitNumber).toBe(visitNumber)
  act(() => steps().moveTo(0))
  expect(steps().visitNumber).not.toBe(visitNumber)
})
