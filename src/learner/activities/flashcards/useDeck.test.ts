/*
 * Drives `useDeck` with three cards, fake timers and a recorder whose scores the test sends
 * itself. The first test follows the deck to its last card and back, and checks which answers
 * count and when the next card comes. The second checks that a move by hand cancels the automatic
 * one. The numbers here follow the delays in the hook, so both have to change together.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { listSounds } from '@/testing/sound'
import type { Card } from './cards'
import { useDeck } from './useDeck'

/**
 * `vi.mock` is moved above the imports, so the object that its factory uses has to be hoisted as
 * well.
 */
const recorder = vi.hoisted(() => ({
  rate: (_score: number) => {},
  reset: vi.fn(),
  stopRecording: vi.fn(),
}))
vi.mock('@/learner/activity-kit/speech/recorder', () => ({
  // Takes over the score callback of the latest render, so `rate` meets the current state of the
  // deck.
  useSpeechRecorder: ({ onScoreUpdate }: { onScoreUpdate: typeof recorder.rate }) =>
    Object.assign(recorder, { rate: onScoreUpdate }),
}))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockImplementation(() => {})
  return () => vi.useRealTimers()
})

const side = { title: { text: '' }, lines: [] }
const cards = [1, 2, 3].map((id): Card => ({
  id,
  text: `${id}`,
  audio: 'a.ogg',
  isFavorite: false,
  front: side,
  back: side,
}))

function open() {
  const { players } = listSounds()
  const onAnswer = vi.fn()
  const { result } = renderHook(() => useDeck(cards, onAnswer))
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  return {
    deck: () => result.current,
    pass,
    /** Until the card that comes in has had its say. */
    hear: async () => {
      await pass(1000)
      act(() => players.at(-1)!.report('ended'))
    },
    rate: (score: number) => act(() => recorder.rate(score)),
    players,
    // Emptying the calls makes each check list just the answers since the one before.
    answers: () => onAnswer.mock.calls.splice(0).map(([id, status]) => `${id} ${status}`),
  }
}

test('each card has one answer, by a good score or by the learner, and then makes way', async () => {
  const { deck, pass, hear, rate, players, answers } = open()
  await pass(0)
  expect([players.length, deck().isClosed]).toEqual([1, true])
  rate(90) // while the card still speaks
  await hear()
  rate(79)
  expect([deck().isClosed, answers()]).toEqual([false, []])
  // 85 reaches the limit of 80 and is taken. The 95 and the button come too late, while the next
  // card is pending.
  rate(85)
  rate(95)
  act(() => deck().answer('unknown'))
  await pass(1500 + 249)
  expect([deck().card.id, answers()]).toEqual([1, ['1 known']])
  await pass(1)
  expect(deck().card.id).toBe(2)

  await pass(499)
  expect([players.length, deck().isClosed]).toEqual([1, true])
  await pass(1)
  act(() => deck().answer('unknown')) // a key needn't wait for the sound
  // One reset came from leaving card 1, the other from this answer.
  expect([players[1]!.isSilenced, recorder.reset.mock.calls.length]).toEqual([true, 2])
  rate(90)
  act(() => deck().next())
  await pass(600 + 250)
  expect([deck().card.id, answers()]).toEqual([3, ['2 unknown']])

  await hear()
  // The last card takes no answer from a score.
  rate(90)
  for (const status of ['known', 'unknown'] as const) {
    act(() => deck().answer(status))
    await pass(2000)
  }
  expect([deck().card.id, answers()]).toEqual([3, ['3 known', '3 unknown']])
  act(() => deck().previous())
  await pass(250)
  expect(deck().status).toBe('unknown')
})

test('a move by the learner takes the place of the one that a good score brings', async () => {
  const { deck, pass, hear, rate, answers } = open()
  await hear()
  rate(90)
  await pass(1000)
  act(() => deck().next())
  // Far beyond the 500 ms that the first timer had left.
  await pass(5000)
  expect([deck().card.id, answers()]).toEqual([2, ['1 known']])
})
