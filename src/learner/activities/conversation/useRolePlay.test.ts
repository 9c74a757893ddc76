import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { stubSounds } from '@/testing/sound'
import type { PronunciationResult } from '@/learner/activity-kit/speech/words'
import type { ConversationMessage } from './service'
import { type Role, useRolePlay } from './useRolePlay'

const recorder = vi.hoisted(() => ({
  complete: () => {},
  hear: (_result: PronunciationResult) => {},
  expectedText: '',
  reset: vi.fn(),
  startRecording: vi.fn(),
  stopRecording: vi.fn(),
  isRecording: false,
}))
vi.mock('@/learner/activity-kit/speech/recorder', () => ({
  useSpeechRecorder: (options: {
    expectedText: string
    onComplete: () => void
    onTranscriptionComplete: (result: PronunciationResult) => void
  }) =>
    Object.assign(recorder, {
      complete: options.onComplete,
      hear: options.onTranscriptionComplete,
      expectedText: options.expectedText,
    }),
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(Math, 'random').mockReturnValue(0)
  return () => vi.useRealTimers()
})

const createLine = (id: number, role: Role): ConversationMessage => ({
  id,
  role,
  order: id,
  message: `line ${id}`,
  sentence: { audio: `${id}.ogg` },
})

function startRolePlay(role: Role, lines: ConversationMessage[]) {
  const { players } = stubSounds()
  const onEnd = vi.fn()
  const { result, rerender, unmount } = renderHook(() => useRolePlay({ lines, role, onEnd }))
  return {
    rolePlay: () => result.current,
    visibleIds: () => result.current.visibleLines.map(({ id }) => id),
    advanceTime: (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds)),
    setRecording(isRecording: boolean) {
      recorder.isRecording = isRecording
      rerender()
    },
    players,
    onEnd,
    unmount,
  }
}

test('plays the partner’s line automatically and ends the conversation after the learner’s last line', async () => {
  const { rolePlay, visibleIds, advanceTime, players, onEnd } = startRolePlay('b', [
    createLine(1, 'a'),
    createLine(2, 'b'),
  ])
  expect([rolePlay().typingRole, recorder.expectedText]).toEqual(['a', 'line 2'])
  await advanceTime(1000)
  expect([visibleIds(), players.length]).toEqual([[1], 0])
  await advanceTime(500)
  expect(players).toHaveLength(1)
  await advanceTime(1500)
  await advanceTime(1000)
  expect(visibleIds()).toEqual([1, 2])
  await advanceTime(500)
  act(() => recorder.complete()) // while the partner's recording still plays
  expect(onEnd).not.toHaveBeenCalled()
  act(() => players[0]!.report('ended'))
  expect(onEnd).toHaveBeenCalledTimes(1)
})

test('does not show a line that was skipped while its typing indicator was visible, and ends after the partner’s last line', async () => {
  const lines = [
    createLine(1, 'b'),
    createLine(2, 'a'),
    { ...createLine(3, 'a'), order: 2 },
    createLine(4, 'b'),
  ]
  const { rolePlay, visibleIds, advanceTime, players, onEnd, unmount } = startRolePlay('a', lines)
  act(() => rolePlay().goToNextLine())
  act(() => rolePlay().goToNextLine())
  await advanceTime(1000)
  expect(visibleIds()).toEqual([2])
  act(() => rolePlay().goToNextLine())
  // The third line has the same order and role as the second, so the fourth line follows.
  await advanceTime(1000)
  expect(visibleIds()).toEqual([2, 4])
  await advanceTime(500)
  act(() => players[0]!.report('ended'))
  await advanceTime(1500)
  await advanceTime(1499)
  expect(onEnd).not.toHaveBeenCalled()
  await advanceTime(1)
  expect(onEnd).toHaveBeenCalledTimes(1)
  unmount()
  expect(vi.getTimerCount()).toBe(0)
})

test('still plays the partner’s line when the learner has already moved to the next line, until the learner records', async () => {
  const { rolePlay, visibleIds, advanceTime, players } = startRolePlay('a', [
    createLine(1, 'b'),
    createLine(2, 'a'),
    createLine(3, 'a'),
  ])
  await advanceTime(1000)
  act(() => rolePlay().goToNextLine())
  await advanceTime(1000)
  expect([visibleIds(), players.length]).toEqual([[1, 2], 1])
  await advanceTime(5000)
  expect(visibleIds()).toEqual([1, 2])

  act(() => rolePlay().toggleRecording())
  expect(players[0]!.isSilenced).toBe(true) // the microphone would record the partner's voice
  const pronunciation = { transcript: '', recognizedWords: [], correctWords: [], allWords: [] }
  act(() => recorder.hear(pronunciation))
  expect(rolePlay().pronunciation).toBe(pronunciation)
  recorder.reset.mockClear()
  act(() => rolePlay().goToNextLine())
  expect(rolePlay().pronunciation).toBeUndefined()
  expect([recorder.expectedText, recorder.reset.mock.calls.length]).toEqual(['line 3', 1])
})

test('shows a line that the learner has spoken before it appears, and then continues', async () => {
  const { visibleIds, advanceTime, players } = startRolePlay('b', [
    createLine(1, 'a'),
    createLine(2, 'b'),
    createLine(3, 'a'),
  ])
  await advanceTime(1000)
  await advanceTime(500)
  act(() => recorder.complete())
  await advanceTime(1500)
  await advanceTime(500)
  act(() => players[0]!.report('ended')) // while the typing indicator of the learner's line is visible
  await advanceTime(500)
  expect(visibleIds()).toEqual([1, 2])
  await advanceTime(1000)
  expect(visibleIds()).toEqual([1, 2, 3])
})

test('delays the partner’s line until the learner stops recording', async () => {
  const { rolePlay, visibleIds, advanceTime, setRecording, players } = startRolePlay('b', [
    createLine(1, 'a'),
    createLine(2, 'a'),
  ])
  await advanceTime(1000)
  setRecording(true)
  act(() => rolePlay().goToNextLine()) // ignored during a recording
  await advanceTime(5000)
  expect([visibleIds(), players]).toEqual([[1], []])
  act(() => rolePlay().toggleRecording())
  expect(recorder.stopRecording).toHaveBeenCalled()
  setRecording(false)
  await advanceTime(2000)
  await advanceTime(1000)
  expect([visibleIds(), players.length]).toEqual([[1, 2], 1])
})
