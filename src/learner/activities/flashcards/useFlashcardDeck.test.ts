/*
 * Sends scores, answers and moves to `useFlashcardDeck` and checks which of them count. The
 * recorder is mocked: it sends no scores of its own and remembers options from the latest render.
 * Time is fake, so a delay can be tested on both sides of its limit, such as 1749 and 1750 ms.
 * Answers are read as text like '1 known', and reading them clears the list.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { stubSounds } from '@/testing/sound'
import type { Card } from './cards'
import { useFlashcardDeck } from './useFlashcardDeck'

const recorder = vi.hoisted(() => ({
  reportScore: (_score: number) => {},
  expectedText: '',
  reset: vi.fn(),
}))
vi.mock('@/learner/activity-kit/speech/recorder', () => ({
  // An `onScoreUpdate` from an older render would judge a score by an outdated card and state.
  useSpeechRecorder: (options: {
    expectedText: string
    onScoreUpdate: typeof recorder.reportScore
  }) =>
    Object.assign(recorder, {
      reportScore: options.onScoreUpdate,
      expectedText: options.expectedText,
    }),
}))

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

const side = { title: { text: '' }, details: [] }
/**
 * Different file names show which card's recording plays.
 */
const cards = [1, 2, 3].map((id): Card => ({
  id,
  text: `${id}`,
  audio: `${id}.ogg`,
  isFavorite: false,
  front: side,
  back: side,
}))

function renderDeck() {
  const { players } = stubSounds()
  const onAnswer = vi.fn()
  const { result } = renderHook(() => useFlashcardDeck(cards, onAnswer))
  // The async form also lets promises settle between timers.
  const advanceTime = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  return {
    // A function, because `result.current` is replaced when the hook renders again.
    deck: () => result.current,
    advanceTime,
    /** Waits for the recording of a new card to start, and ends it. */
    finishCardSound: async () => {
      // Long enough for the 500 ms pause before the sound of a later card.
      await advanceTime(1000)
      act(() => players.at(-1)!.report('ended'))
    },
    reportScore: (score: number) => act(() => recorder.reportScore(score)),
    players,
    answers: () => onAnswer.mock.calls.splice(0).map(([id, status]) => `${id} ${status}`),
  }
}

test('takes one answer for each card, from a button or a good score, and shows the next card', async () => {
  const { deck, advanceTime, finishCardSound, reportScore, players, answers } = renderDeck()
  await advanceTime(0)
  // The first card plays without a pause, and the buttons stay disabled until its sound ends.
  expect([players.length, deck().areButtonsDisabled]).toEqual([1, true])
  reportScore(90) // while the card's recording still plays
  await finishCardSound()
  reportScore(79)
  expect([deck().areButtonsDisabled, answers()]).toEqual([false, []])
  reportScore(85)
  reportScore(95)
  act(() => deck().answer('unknown'))
  // 1500 ms after the good score, plus 250 ms for the move itself.
  await advanceTime(1500 + 249)
  expect([deck().card.id, answers()]).toEqual([1, ['1 known']])
  await advanceTime(1)
  expect(deck().card.id).toBe(2)

  await advanceTime(499)
  // The second player doesn't exist yet, but the pause before the sound already disables the
  // buttons.
  expect([players.length, deck().areButtonsDisabled]).toEqual([1, true])
  await advanceTime(1)
  expect([players[1]!.src, recorder.expectedText]).toEqual([expect.stringContaining('2.ogg'), '2'])
  act(() => deck().answer('unknown')) // Unlike the buttons, keys also work during the sound.
  expect([players[1]!.isSilenced, recorder.reset.mock.calls.length]).toEqual([true, 2])
  // Neither this score nor `next` has an effect while an answer waits for the next card.
  reportScore(90)
  act(() => deck().next())
  await advanceTime(600 + 250)
  expect([deck().card.id, answers()]).toEqual([3, ['2 unknown']])

  await finishCardSound()
  reportScore(90)
  expect(answers()).toEqual([]) // a good score doesn't answer the last card
  for (const status of ['known', 'unknown'] as const) {
    act(() => deck().answer(status))
    await advanceTime(2000)
  }
  // With no card after it, card 3 stays and takes both answers.
  expect([deck().card.id, answers()]).toEqual([3, ['3 known', '3 unknown']])
  act(() => deck().previous())
  await advanceTime(250)
  expect([deck().card.id, deck().status]).toEqual([2, 'unknown'])
})

test('does not skip a card when the learner moves on after a good score', async () => {
  const { deck, advanceTime, finishCardSound, reportScore, answers } = renderDeck()
  await finishCardSound()
  reportScore(90)
  await advanceTime(1000)
  act(() => deck().next())
  // If the automatic move were still pending, its timer would fire within this time.
  await advanceTime(5000)
  expect([deck().card.id, answers()]).toEqual([2, ['1 known']])
})
