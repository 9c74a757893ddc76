import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import {
  type DragonEnemy,
  createGame as createDragonGame,
  advanceFrame as advanceDragonGame,
  moveShip,
  shoot as shootDragon,
} from '../dragon-shooter/rules'
import { levels as dragonLevels } from '../dragon-shooter/levels'
import { createGame, shoot, advanceFrame } from '../word-shooter/rules'
import DragonShooterGame from '../dragon-shooter/DragonShooterGame'
import WordShooterGame from '../word-shooter/WordShooterGame'
import { levels } from '../word-shooter/words'

const area = { width: 800, height: 600 }
const [wrongWord, rightWord] = levels[0]!.words
const createFallingWord = (y: number, word = rightWord!) => ({
  ...word,
  id: y,
  x: 100,
  y,
  speed: 2,
})

test('takes a life if a correct meaning is shot or lands, and gives points for shooting a wrong meaning', () => {
  const game = {
    ...createGame(1),
    items: [createFallingWord(649), createFallingWord(649.5, wrongWord), createFallingWord(10)],
  }
  const nextGame = advanceFrame(game, 0, area)
  expect([nextGame.lives, nextGame.items.length]).toEqual([2, 1])
  expect(shoot(nextGame, 300, 72).lives).toBe(1)
  expect(shoot(nextGame, 301, 72)).toBe(nextGame)

  const twoWords = {
    ...createGame(1),
    items: [createFallingWord(10, wrongWord), createFallingWord(20, wrongWord)],
  }
  const resultAfterShots = shoot(shoot(twoWords, 150, 40), 150, 40)
  expect([resultAfterShots.score, resultAfterShots.hits, resultAfterShots.streak]).toEqual([
    100 + 110,
    2,
    2,
  ])
})

test('counts a kill and a crash in the same frame, takes a life for an escaped dragon despite a shield, and adds none after the last was lost', () => {
  const createEnemy = (fields: Partial<DragonEnemy>): DragonEnemy => {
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
  const game = createDragonGame(1, area)
  const bullet = { id: 1, x: 10, y: 120, speed: 8, damage: 1 }
  const crashingEnemy = createEnemy({ id: 2, ...game.ship })
  const nextGame = advanceDragonGame(
    { ...game, bullets: [bullet], enemies: [createEnemy({}), crashingEnemy] },
    0,
    area,
  )
  expect([nextGame.score, nextGame.hits, nextGame.lives, nextGame.streak]).toEqual([100, 1, 2, 0])

  const strongEnemy = createEnemy({ health: 2, maxHealth: 2 })
  const hitGame = advanceDragonGame({ ...game, bullets: [bullet], enemies: [strongEnemy] }, 0, area)
  expect(hitGame.enemies.map(({ health }) => health)).toEqual([1])

  const shielded = { ...game, activePowerUp: { type: 'shield', timeLeft: 10 } as const }
  const escapedEnemy = createEnemy({ id: 3, y: 649 })
  expect(
    advanceDragonGame({ ...shielded, enemies: [crashingEnemy, escapedEnemy] }, 0, area).lives,
  ).toBe(2)

  const heart = { id: 4, ...game.ship, speed: 2, type: 'health' } as const
  const livesAfterCrash = [3, 1].map((lives) => {
    const crash = { ...game, lives, enemies: [crashingEnemy], powerUps: [heart] }
    return advanceDragonGame(crash, 0, area).lives
  })
  expect(livesAfterCrash).toEqual([3, 0])

  expect(moveShip(game, { x: 900, y: 900 }, area).ship).toEqual({ x: 750, y: 550 })
  const lastMoment = { ...game, activePowerUp: { type: 'shield', timeLeft: 0.01 } as const }
  expect(advanceDragonGame(lastMoment, 0, area).activePowerUp).toBeNull()
})

test('sends the dragons of the second level, and doubles the damage only with its power-up', () => {
  const game = createDragonGame(2, area)
  const [dragon] = advanceDragonGame({ ...game, time: 2000 }, 2000, area).enemies
  expect(dragonLevels[1]!.enemyTypes).toContain(dragon!.type)

  const damages = (['shield', 'doubleDamage'] as const).map((type) => {
    const armed = { ...game, activePowerUp: { type, timeLeft: 10 } }
    return shootDragon(armed).bullets[0]!.damage
  })
  expect(damages).toEqual([1, 2])
})

const getPosition = ({ style }: HTMLElement) =>
  /\((\S+)px, (\S+)px/.exec(style.transform)!.slice(1).map(Number)

/** Starts a game. `random` selects what falls. Returns a function that lets time pass. */
async function startGame(Game: () => ReactNode, random: number) {
  vi.useFakeTimers({ toFake: ['requestAnimationFrame', 'cancelAnimationFrame', 'performance'] })
  onTestFinished(() => void vi.useRealTimers())
  vi.spyOn(Math, 'random').mockReturnValue(random)
  render(<Game />)
  fireEvent.click(screen.getByRole('button', { name: 'Start Game' }))
  return (milliseconds: number) => act(() => vi.advanceTimersByTime(milliseconds))
}

test('pauses the game while the page is hidden, and offers the same level again after a loss', async () => {
  const advanceTime = await startGame(WordShooterGame, 0.1) // selects "Cat", which has its correct meaning
  fireEvent.click(screen.getByRole('button', { name: /Hint \(3\)/ }))
  fireEvent.click(screen.getByRole('button', { name: 'Got it!' }))
  expect(screen.getByRole('button', { name: /Hint \(2\)/ })).toBeVisible()
  await advanceTime(1900)
  vi.setSystemTime(Date.now() + 60_000)
  expect(screen.queryByText('Cat')).toBeNull()
  await advanceTime(300)
  expect(screen.getByText('Cat')).toBeVisible()
  fireEvent.pointerMove(screen.getByText('Cat'), { clientX: 30, clientY: 40 })
  const crosshair = document.querySelector('[style="left: 30px; top: 40px;"]')
  expect(crosshair).not.toBeNull()
  await advanceTime(20_000)
  expect(screen.getByRole('heading', { name: '💥 Game Over' })).toBeVisible()
  expect(screen.getByText('Words Shot').previousElementSibling).toHaveTextContent(/^0$/)
  fireEvent.click(screen.getByRole('button', { name: 'Try Again' }))
  expect(screen.getByLabelText('Lives: 3')).toBeVisible()
})

test.each(['Play Again', 'Back to Menu'])(
  'adds the bonuses after a won level, and returns from the last level to the first with "%s"',
  async (name) => {
    const advanceTime = await startGame(WordShooterGame, 0) // selects the first word of each level, which has a wrong meaning
    const winLevel = async (level: number) => {
      const { word } = levels[level - 1]!.words[0]!
      for (const { isCorrect } of levels[level - 1]!.words) {
        if (isCorrect) continue
        await advanceTime(2000)
        const fallingWord = screen.getAllByText(word)[0]!.parentElement!
        const [clientX, clientY] = getPosition(fallingWord)
        fireEvent.click(fallingWord, { clientX, clientY })
      }
    }
    await winLevel(1)
    const figures = screen.getAllByText(/^\+?\d+s?$/).map(({ textContent }) => textContent)
    expect(figures).toEqual(['1100', '600', '+250', '+250', '10s'])
    for (const level of [2, 3]) {
      fireEvent.click(screen.getByRole('button', { name: 'Next Level' }))
      expect(screen.getByText(`Level ${level}`)).toBeVisible()
      fireEvent.click(screen.getByRole('button', { name: 'Start Game' }))
      await winLevel(level)
    }
    fireEvent.click(screen.getByRole('button', { name }))
    expect(screen.getByText('Level 1')).toBeVisible()
  },
)

test('steers the ship with the keys, and fires a second bullet after collecting a double shot', async () => {
  const advanceTime = await startGame(DragonShooterGame, 0.25) // selects the double shot
  const getShip = () => getPosition(screen.getByText('🚀').parentElement!)
  for (const [key, ...steps] of [
    ['a', -1, 0],
    ['D', 1, 0],
    ['ArrowUp', 0, -1],
    ['s', 0, 1],
  ] as const) {
    const start = getShip()
    fireEvent.keyDown(window, { key })
    await advanceTime(100)
    fireEvent.keyUp(window, { key })
    expect(getShip().map((place, i) => Math.sign(place - start[i]!))).toEqual(steps)
  }
  // The key is released in another window.
  fireEvent.keyDown(window, { key: 'a' })
  fireEvent.blur(window)
  const start = getShip()
  await advanceTime(100)
  expect(getShip()).toEqual(start)

  await advanceTime(7600)
  const moveShip = (clientY: number) =>
    fireEvent.pointerMove(screen.getByText('🚀'), { clientX: 270, clientY })
  moveShip(20) // to the falling power-up
  await advanceTime(500)
  moveShip(500)
  fireEvent.keyDown(window, { key: ' ' })
  const getBullets = () => document.querySelectorAll('.bg-yellow-300')
  expect(getBullets()).toHaveLength(1)
  await waitFor(() => expect(getBullets()).toHaveLength(2))
})

test('shoots with each of several fast clicks', async () => {
  await startGame(DragonShooterGame, 0.25)
  for (const detail of [1, 2, 3]) fireEvent.click(screen.getByText('🚀'), { detail })
  expect(document.querySelectorAll('.bg-yellow-300')).toHaveLength(3)
})
