/*
 * Tests the loading of an exercise against the local server, and the movement through its
 * sentences with fake timers. The progress tests share `renderProgress`, whose helpers always read
 * the hook's latest result.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import type { LessonAttempt } from '../lessonAttempt'
import { useSentenceExercise, useExerciseProgress } from './exercise'
import type { ListeningSubtitle } from './service'

// `renderProgress` installs fake timers, which would otherwise leak into the following tests.
afterEach(() => vi.useRealTimers())

test('sorts the sentences by time, and returns null for an exercise without sentences', async () => {
  const { store } = connectLocalServer()
  await signInAs('learner')
  const lines = store.table<ListeningSubtitle>('listening_subtitles')
  const [first, second] = lines.all()
  // Moves the first sentence behind the second in time while its `order` stays the same, so only
  // sorting by time puts the second one first.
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

/**
 * Renders the hook for three sentences, so the positions run from 0 to 2. `setStage` rerenders
 * with the same `finish` mock, so its calls add up over the whole test.
 */
function renderProgress() {
  vi.useFakeTimers()
  const finish = vi.fn(async () => {})
  const attempt = (stage: LessonAttempt['stage']) => ({ stage, finish })
  const hook = renderHook((lesson) => useExerciseProgress(sentences, lesson), {
    initialProps: attempt('working'),
  })
  return {
    finish,
    progress: () => hook.result.current,
    setStage: (stage: LessonAttempt['stage']) => hook.rerender(attempt(stage)),
    wait: (ms: number) =>
      act(() => {
        // Timers that fire here update state, so the clock has to advance inside `act`.
        vi.advanceTimersByTime(ms)
      }),
  }
}

test('moves on after a completed sentence, and finishes the lesson only once', () => {
  const { progress, wait, finish, setStage } = renderProgress()
  act(() => progress().markDoneAndMoveOn(1500))
  expect(progress().isMovingOn).toBe(true)
  wait(1499)
  expect(progress().position).toBe(0)
  wait(1)
  expect(progress()).toMatchObject({ position: 1, isMovingOn: false, done: new Set([0]) })

  // Waits until a press no longer counts as late after the automatic move. Then `next` opens
  // position 2, the last one, and `nextOrFinish` must cancel the pending timer, or `finish` would
  // run a second time after 1500 ms.
  wait(1000)
  act(() => progress().next())
  act(() => progress().markDoneAndMoveOn(1500))
  act(() => progress().nextOrFinish())
  wait(5000)
  expect(finish).toHaveBeenCalledOnce()

  // The position must not change while the result is being saved.
  setStage('finishing')
  act(() => progress().previous())
  expect(progress()).toMatchObject({ position: 2, isMovingOn: true })
})

test('continues at the last sentence if later ones were deleted before a reload', () => {
  // With three sentences, the stored position 5 is limited to 2.
  window.history.replaceState({ reloadable: { position: 5, done: new Set([1, 5]) } }, '')
  expect(renderProgress().progress()).toMatchObject({ position: 2, isLast: true })
})

test('ignores the next button just after a sentence has opened automatically', () => {
  const { progress, wait, finish } = renderProgress()
  for (const position of [1, 2]) {
    act(() => progress().markDoneAndMoveOn(1500))
    // The move happens after 1500 ms, which leaves 400 ms on the new sentence. Presses are still
    // ignored then, but count after another 600 ms.
    wait(1900)
    act(() => progress().next())
    act(() => progress().nextOrFinish())
    expect(progress().position).toBe(position)
    expect(finish).not.toHaveBeenCalled()
  }
  wait(600)
  act(() => progress().nextOrFinish())
  expect(finish).toHaveBeenCalledOnce()
})

test('does not open the next sentence automatically if the learner has already opened another one', () => {
  const { progress, wait } = renderProgress()
  act(() => progress().next())
  act(() => progress().markDoneAndMoveOn(1500))
  act(() => progress().previous())
  expect(progress().isMovingOn).toBe(false)
  wait(5000)
  expect(progress().position).toBe(0)
  // Position -1 has no sentence, so `previous` changes nothing here, whereas moving to the current
  // position counts as a new visit.
  const { visitNumber } = progress()
  act(() => progress().previous())
  expect(progress().visitNumber).toBe(visitNumber)
  act(() => progress().moveTo(0))
  expect(progress().visitNumber).not.toBe(visitNumber)
})
