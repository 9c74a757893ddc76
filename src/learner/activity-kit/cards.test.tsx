import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useCardState } from './cards'
import { TurningCard } from './TurningCard'

function Deck({ onLeave }: { onLeave: () => void }) {
  const cardState = useCardState({ onLeave })
  return (
    <>
      <TurningCard
        cardState={cardState}
        visibleTitle={{ text: `card ${cardState.index}` }}
        front="word"
        back="meaning"
      />
      <button type="button" onClick={() => cardState.moveTo(cardState.index + 1)}>
        next
      </button>
    </>
  )
}

test('turns the card only once for a double click', async () => {
  render(<Deck onLeave={() => {}} />)
  await userEvent.dblClick(screen.getByRole('button', { name: 'card 0' }))
  expect(screen.getByText('meaning')).toHaveAttribute('aria-hidden', 'false')
})

test('ignores "next" during the animation, and shows the front of the next card', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const onLeave = vi.fn()
  render(<Deck onLeave={onLeave} />)
  const press = (name: string) => act(() => screen.getByRole('button', { name }).click())
  const pass = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))
  const isInSight = (side: string) => screen.getByText(side).getAttribute('aria-hidden') === 'false'

  press('card 0')
  expect([isInSight('word'), isInSight('meaning')]).toEqual([false, true])
  press('next')
  press('next')
  pass(249)
  screen.getByRole('button', { name: 'card 0' })
  pass(1)
  screen.getByRole('button', { name: 'card 1' })
  expect(isInSight('word')).toBe(true)
  press('next')
  pass(499)
  press('next')
  expect(onLeave).toHaveBeenCalledTimes(1)
  pass(1)
  press('next')
  pass(250)
  screen.getByRole('button', { name: 'card 2' })
})
