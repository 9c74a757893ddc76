import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { listSounds } from '@/testing/sound'
import type { ConversationMessage } from './service'
import { type Role, useRolePlay } from './useRolePlay'

const recorder = vi.hoisted(() => ({
  complete: () => {},
  expectedText: '',
  reset: vi.fn(),
  isRecording: false,
}))
vi.mock('@/learner/activity-kit/speech/recorder', () => ({
  useSpeechRecorder: (options: { expectedText: string; onComplete: () => void }) =>
    Object.assign(recorder, { complete: options.onComplete, expectedText: options.expectedText }),
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(Math, 'random').mockReturnValue(0)
  return () => vi.useRealTimers()
})

const say = (id: number, role: Role): ConversationMessage => ({
  id,
  role,
  order: id,
  message: `line ${id}`,
  sentence: { audio: `${id}.ogg` },
})

function open(role: Role, lines: ConversationMessage[]) {
  const { players } = listSounds()
  const onEnd = vi.fn()
  const { result, rerender, unmount } = renderHook(() => useRolePlay({ lines, role, onEnd }))
  return {
    play: () => result.current,
    shown: () => result.current.shown.map(({ id }) => id),
    pass: (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds)),
    record(isRecording: boolean) {
      recorder.isRecording = isRecording
      rerender()
    },
    players,
    onEnd,
    unmount,
  }
}

test('the other role speaks by itself, the learner’s last line ends the conversation at once', async () => {
  const { play, shown, pass, players, onEnd } = open('b', [say(1, 'a'), say(2, 'b')])
  expect([play().typing, recorder.expectedText]).toEqual(['a', 'line 2'])
  await pass(1000)
  expect([shown(), players.length]).toEqual([[1], 0])
  await pass(500)
  expect(players).toHaveLength(1)
  await pass(1500)
  await pass(1000)
  expect(shown()).toEqual([1, 2])
  await pass(500)
  act(() => recorder.complete()) // while the other's voice still sounds
  expect(onEnd).not.toHaveBeenCalled()
  act(() => players[0]!.report('ended'))
  act(() => recorder.complete())
  act(() => play().goOn())
  expect(onEnd).toHaveBeenCalledTimes(1)
})

test('a line skipped while it is typed never comes; after the other’s last line it ends by itself', async () => {
  const lines = [say(1, 'b'), say(2, 'a'), { ...say(3, 'a'), order: 2 }, say(4, 'b')]
  const { play, shown, pass, players, onEnd, unmount } = open('a', lines)
  act(() => play().goOn())
  act(() => play().goOn())
  await pass(1000)
  expect(shown()).toEqual([2])
  act(() => play().goOn())
  // The third line repeats the place of the second, so the fourth follows.
  await pass(1000)
  expect(shown()).toEqual([2, 4])
  await pass(500)
  act(() => players[0]!.report('ended'))
  await pass(1500)
  await pass(1499)
  expect(onEnd).not.toHaveBeenCalled()
  await pass(1)
  expect(onEnd).toHaveBeenCalledTimes(1)
  unmount()
  expect(vi.getTimerCount()).toBe(0)
})

test('the learner who goes on before the other speaks hears the line, and is not taken back', async () => {
  const { play, shown, pass, players } = open('a', [say(1, 'b'), say(2, 'a'), say(3, 'a')])
  await pass(1000)
  act(() => play().goOn())
  await pass(1000)
  expect([shown(), players.length]).toEqual([[1, 2], 1])
  await pass(5000)
  expect(shown()).toEqual([1, 2])
})

test('the other waits for as long as the microphone is on', async () => {
  const { shown, pass, record, players } = open('b', [say(1, 'a'), say(2, 'a')])
  await pass(1000)
  record(true)
  await pass(5000)
  expect([shown(), players]).toEqual([[1], []])
  record(false)
  await pass(2000)
  await pass(1000)
  expect([shown(), players.length]).toEqual([[1, 2], 1])
})
