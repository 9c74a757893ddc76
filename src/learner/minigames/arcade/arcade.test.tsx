import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { type DragonEnemy, begin as fly, step as flyOn } from '../dragon-shooter/rules'
import { begin, shoot, step } from '../word-shooter/rules'
import WordShooterGame from '../word-shooter/WordShooterGame'
import { levels } from '../word-shooter/words'

const area = { width: 800, height: 600 }
const [wrongOne, rightOne] = levels[0]!.words
const falling = (y: number, word = rightOne!) => ({ ...word, id: y, x: 100, y, speed: 2 })

test('words: a right meaning costs a life when it is shot or falls, a wrong one scores', () => {
  const game = { ...begin(1), items: [falling(649), falling(649.5, wrongOne), falling(10)] }
  const after = step(game, 0, area)
  expect([after.lives, after.items.length]).toEqual([2, 1])
  expect(shoot(after, 300, 72).lives).toBe(1)
  expect(shoot(after, 301, 72)).toBe(after)

  const two = { ...begin(1), items: [falling(10, wrongOne), falling(20, wrongOne)] }
  const shot = shoot(shoot(two, 150, 40), 150, 40)
  expect([shot.score, shot.hits, shot.streak]).toEqual([100 + 110, 2, 2])
})

test('dragons: the frame that kills and crashes does both, and a shield doesn’t stop escapes', () => {
  const enemy = (fields: Partial<DragonEnemy>): DragonEnemy => {
    return {
      id: 1,
      x: 0,
      y: 100,
      speed: 2,
      type: '',
      color: '',
      health: 1,
      maxHealth: 1,
      ...fields,
    }
  }
  const game = fly(1, area)
  const bullet = { id: 1, x: 10, y: 120, speed: 8, damage: 1 }
  const crash = enemy({ id: 2, ...game.ship })
  const after = flyOn({ ...game, bullets: [bullet], enemies: [enemy({}), crash] }, 0, area)
  expect([after.score, after.hits, after.lives, after.streak]).toEqual([100, 1, 2, 0])

  const shielded = { ...game, active: { type: 'shield', timeLeft: 10 } as const }
  const escaped = enemy({ id: 3, y: 649 })
  expect(flyOn({ ...shielded, enemies: [crash, escaped] }, 0, area).lives).toBe(2)
})

test('nothing falls while the page is hidden, and a lost attempt leads back to its level', async () => {
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance'] })
  onTestFinished(() => void vi.useRealTimers())
  vi.spyOn(Math, 'random').mockReturnValue(0.1) // "Cat", whose meaning is right
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds))
  render(<WordShooterGame />)
  fireEvent.click(screen.getByRole('button', { name: 'Start Game' }))
  await pass(1900)
  vi.setSystemTime(Date.now() + 60_000)
  expect(screen.queryByText('Cat')).toBeNull()
  await pass(300)
  expect(screen.getByText('Cat')).toBeVisible()
  await pass(20_000)
  expect(screen.getByRole('heading', { name: '💥 Game Over' })).toBeVisible()
  fireEvent.click(screen.getByRole('button', { name: 'Try Again' }))
  expect(screen.getByLabelText('Lives: 3')).toBeVisible()
})
