/*
 * Plays through card sessions with fake timers and stubbed sounds, pressing the buttons a learner
 * would press. `open` renders three cards and returns the spies together with `press` and `pass`,
 * which wrap clicks and clock steps in `act` so that React has updated before the next check. The
 * tests cover saving answers, recording, marked words and repeated cards.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { transcriptionClient } from '@/api/client'
import { connectMicrophone } from '@/testing/microphone'
import { renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import { CardSession, type SessionCard } from './CardSession'
import { CardSideView } from './CardSide'

beforeEach(() => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  return () => vi.useRealTimers()
})

const cards = ['one', 'two', 'three'].map((text): SessionCard => ({
  text,
  front: { title: { text } },
  back: { title: { text: `${text} meant` } },
}))

function open(props: Partial<Parameters<typeof CardSession>[0]> = {}) {
  const sounds = stubSounds()
  const seen: string[] = []
  const onAnswer = vi.fn(async (card: SessionCard, isRemembered: boolean) => {
    // A call replaced by `mockRejectedValueOnce` skips this, so `seen` lists only the answers that
    // were saved.
    seen.push(`${card.text} ${isRemembered}`)
  })
  const onEnd = vi.fn()
  renderAt(
    '/',
    <CardSession
      cards={cards}
      header={({ currentIndex, totalItems }) => `${currentIndex + 1}/${totalItems}`}
      answerLabels={{ forgotten: 'No', remembered: 'Yes' }}
      onAnswer={onAnswer}
      onEnd={onEnd}
      {...props}
    />,
  )
  const press = (name: string) =>
    act(async () => void fireEvent.click(screen.getByRole('button', { name })))
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
  return { ...sounds, seen, onAnswer, onEnd, press, pass }
}

test('keeps a card whose answer could not be saved, and ignores answers during the animation', async () => {
  const { onAnswer, onEnd, seen, press, pass, spoken } = open()
  onAnswer.mockRejectedValueOnce(new Error('offline'))
  await press('Yes')
  await pass(1000)
  expect([screen.getByRole('button', { name: 'one' }), seen]).toEqual([expect.anything(), []])

  await press('one')
  screen.getByRole('button', { name: 'one meant' })
  expect(screen.getAllByText('one meant')).toHaveLength(2) // on the card and for screen readers
  await press('Yes')
  // The card is still moving after the saved 'Yes', so this press must not count as a second
  // answer.
  await press('No')
  await pass(250)
  screen.getByRole('button', { name: 'two' })
  // The second card is visible now, but its animation goes on, so this press is ignored too. The
  // same press counts 500 ms later.
  await press('No')
  expect(seen).toEqual(['one true'])
  await pass(500)
  await press('No')
  await pass(750)
  expect(onEnd).not.toHaveBeenCalled()
  expect(spoken.map(({ text }) => text)).toEqual(['one', 'two'])
  // The button plays without the 500 ms pause, so the third text is spoken before the clock is
  // advanced again.
  await press('Phát âm thanh')
  expect(spoken.at(-1)!.text).toBe('three')
  await press('Yes')
  expect([seen, onEnd.mock.calls.length]).toEqual([['one true', 'two false', 'three true'], 1])
})

test('records each card when its sound has ended, until the sound is played again', async () => {
  const microphone = connectMicrophone()
  // The upload never settles, so no score arrives during the test.
  const uploads = vi.spyOn(transcriptionClient, 'post').mockReturnValue(new Promise(() => {}))
  const { spoken, press, pass } = open({ speech: { recordingTimeout: 10_000 } })
  const record = () => screen.getByTitle('Bắt đầu ghi âm')
  // The pause before the sound already counts as playing.
  expect(record()).toHaveProperty('disabled', true)
  await pass(500)
  expect(spoken.map(({ text, rate }) => [text, rate])).toEqual([['one', 0.8]])
  expect(record()).toHaveProperty('disabled', true)
  act(() => void spoken[0]!.dispatchEvent(new Event('end')))
  expect(record()).toHaveProperty('disabled', false)

  await press('Yes')
  expect(record()).toHaveProperty('disabled', true) // the next card would get the score
  await pass(250) // the second card appears
  // A separate step, because the pause before the sound starts only after the second card has
  // rendered.
  await pass(500)
  act(() => void spoken[1]!.dispatchEvent(new Event('end')))
  await press('Bắt đầu ghi âm')
  expect(microphone.isOpen).toBe(true)
  await press('Phát âm thanh') // the microphone would record the sound
  expect(microphone.isOpen).toBe(false)
  expect((uploads.mock.calls[0]![1] as FormData).get('reference_text')).toBe('two')
})

test('highlights the words that the learner has said', () => {
  const side = { title: { text: 'Good morning, Anna!' } }
  // Case, punctuation and the order of the recognised words don't matter; the marks follow the
  // sentence.
  render(<CardSideView side={side} recognizedWords={['anna', 'good']} />)
  const highlightedWords = screen.getAllByRole('mark').map((word) => word.textContent)
  expect(highlightedWords).toEqual(['Good', 'Anna!'])
})

test('repeats forgotten cards until they are remembered', async () => {
  // Forgetting 'one' at index 0 inserts it again at index 3. Forgetting 'three' at index 2 asks
  // for index 5, past the end of the four cards, so it is appended at index 4, and after the next
  // 'No' at index 5. That makes six answers.
  const { seen, onEnd, press, pass } = open({ repeatAfter: 3 })
  for (const answer of ['No', 'Yes', 'No', 'Yes', 'No', 'Yes']) {
    await press(answer)
    await pass(750)
  }
  expect(seen).toEqual([
    'one false',
    'two true',
    'three false',
    'one true',
    'three false',
    'three true',
  ])
  expect(onEnd).toHaveBeenCalledTimes(1)
})
