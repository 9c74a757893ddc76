import { type Attempt, hasIntervalPassed, rewardPlayer, removeLives } from '../arcade/useArcade'
import { type PowerUpType, levels, powerUps } from './levels'

interface MovingObject {
  id: number
  /** `x` and `y` are the top left corner, in pixels. */
  x: number
  y: number
  speed: number
}

export interface DragonBullet extends MovingObject {
  damage: number
}

export interface DragonEnemy extends MovingObject {
  type: string
  color: string
  health: number
  maxHealth: number
}

export interface DragonPowerUp extends MovingObject {
  type: PowerUpType
}

export type Direction = 'left' | 'right' | 'up' | 'down'

export interface DragonGame extends Attempt {
  level: number
  ship: { x: number; y: number }
  heldDirections: ReadonlySet<Direction>
  bullets: DragonBullet[]
  enemies: DragonEnemy[]
  powerUps: DragonPowerUp[]
  activePowerUp: { type: PowerUpType; timeLeft: number } | null
  /** Number of power-ups collected since the level started. */
  collectedPowerUpCount: number
}

export interface Area {
  width: number
  height: number
}

type Size = [width: number, height: number]
export const shipSize: Size = [50, 50]
const bulletSize: Size = [10, 20]
const enemySize: Size = [60, 60]
const powerUpSize: Size = [40, 40]
type Position = { x: number; y: number }

const maxLives = 5
const shipSpeed = 5
/** In milliseconds. */
const powerUpSpawnInterval = 8000
/** Rounded, for a display with 60 frames per second. */
const secondsPerFrame = 0.016

const overlaps = (a: Position, [aw, ah]: Size, b: Position, [bw, bh]: Size) =>
  a.x < b.x + bw && a.x + aw > b.x && a.y < b.y + bh && a.y + ah > b.y

export const createGame = (level: number, { width, height }: Area): DragonGame => ({
  level,
  score: 0,
  lives: 3,
  streak: 0,
  time: 0,
  hits: 0,
  hitsToWin: levels[level - 1]!.enemiesPerLevel,
  ship: { x: (width - shipSize[0]) / 2, y: height - 100 },
  heldDirections: new Set(),
  bullets: [],
  enemies: [],
  powerUps: [],
  activePowerUp: null,
  collectedPowerUpCount: 0,
})

const clamp = (value: number, max: number) => Math.max(0, Math.min(value, max))

export const moveShip = (game: DragonGame, { x, y }: Position, area: Area): DragonGame => ({
  ...game,
  ship: { x: clamp(x, area.width - shipSize[0]), y: clamp(y, area.height - shipSize[1]) },
})

function steerShip(game: DragonGame, area: Area): DragonGame {
  const { heldDirections } = game
  const getMovement = (back: Direction, forward: Direction) =>
    heldDirections.has(forward) ? shipSpeed : heldDirections.has(back) ? -shipSpeed : 0
  const x = getMovement('left', 'right')
  const y = getMovement('up', 'down')
  return x || y ? moveShip(game, { x: game.ship.x + x, y: game.ship.y + y }, area) : game
}

let lastId = 0
const createId = () => (lastId += 1)

export const fireShot = (game: DragonGame, damage: number, from = game.ship): DragonGame => ({
  ...game,
  bullets: [...game.bullets, { id: createId(), x: from.x + 20, y: from.y, speed: 8, damage }],
})

/** Shoots with the damage of the active power-up. */
export const shoot = (game: DragonGame): DragonGame =>
  fireShot(game, game.activePowerUp?.type === 'doubleDamage' ? 2 : 1)

function spawnEnemy(game: DragonGame, { width }: Area): DragonEnemy {
  const level = levels[game.level - 1]!
  const typeIndex = Math.floor(Math.random() * level.enemyTypes.length)
  const health = Math.random() < 0.5 ? 1 : 2
  return {
    id: createId(),
    type: level.enemyTypes[typeIndex]!,
    color: level.enemyColors[typeIndex]!,
    x: Math.random() * (width - enemySize[0]),
    y: -enemySize[1],
    speed: level.enemySpeed + Math.random(),
    health,
    maxHealth: health,
  }
}

function spawnPowerUp({ width }: Area): DragonPowerUp[] {
  if (Math.random() > 0.3) return []
  const types = Object.keys(powerUps) as PowerUpType[]
  const type = types[Math.floor(Math.random() * types.length)]!
  const x = Math.random() * (width - powerUpSize[0])
  return [{ id: createId(), type, x, y: -powerUpSize[1], speed: 2 }]
}

function applyBulletHits(game: DragonGame): DragonGame {
  let nextGame: DragonGame = { ...game, bullets: [] }
  for (const bullet of game.bullets) {
    const target = nextGame.enemies.find((enemy) => overlaps(bullet, bulletSize, enemy, enemySize))
    if (!target) {
      nextGame.bullets.push(bullet)
      continue
    }
    const health = target.health - bullet.damage
    if (health > 0) {
      nextGame.enemies = nextGame.enemies.map((enemy) =>
        enemy === target ? { ...enemy, health } : enemy,
      )
    } else {
      nextGame.enemies = nextGame.enemies.filter((enemy) => enemy !== target)
      nextGame = rewardPlayer(nextGame)
    }
  }
  return nextGame
}

function applyCrashes(game: DragonGame): DragonGame {
  const crashedEnemies = game.enemies.filter((enemy) =>
    overlaps(game.ship, shipSize, enemy, enemySize),
  )
  const nextGame = {
    ...game,
    enemies: game.enemies.filter((enemy) => !crashedEnemies.includes(enemy)),
  }
  const isShielded = game.activePowerUp?.type === 'shield'
  return isShielded ? nextGame : removeLives(nextGame, crashedEnemies.length)
}

const applyPowerUp = (game: DragonGame, { type }: DragonPowerUp): DragonGame => ({
  ...game,
  collectedPowerUpCount: game.collectedPowerUpCount + 1,
  ...(type === 'health'
    ? { lives: Math.min(maxLives, game.lives + 1) }
    : { activePowerUp: { type, timeLeft: 10 } }),
})

function collectPowerUps(game: DragonGame): DragonGame {
  const isCollected = (powerUp: DragonPowerUp) =>
    overlaps(game.ship, shipSize, powerUp, powerUpSize)
  return game.powerUps.filter(isCollected).reduce(applyPowerUp, {
    ...game,
    powerUps: game.powerUps.filter((powerUp) => !isCollected(powerUp)),
  })
}

/** Moves everything but the ship. An enemy that leaves the area costs a life. */
function moveObjects(game: DragonGame, area: Area): DragonGame {
  const moveDown = <T extends MovingObject>(objects: T[]) =>
    objects.map((object) => ({ ...object, y: object.y + object.speed }))
  const isInArea = ({ y }: MovingObject) => y <= area.height + 50
  const movedEnemies = moveDown(game.enemies)
  const remainingEnemies = movedEnemies.filter(isInArea)
  const missedEnemyCount = movedEnemies.length - remainingEnemies.length
  const movedGame = {
    ...game,
    bullets: game.bullets
      .map((bullet) => ({ ...bullet, y: bullet.y - bullet.speed }))
      .filter(({ y }) => y > -bulletSize[1]),
    enemies: remainingEnemies,
    powerUps: moveDown(game.powerUps).filter(isInArea),
  }
  return removeLives(movedGame, missedEnemyCount)
}

function spawnObjects(game: DragonGame, frameDuration: number, area: Area): DragonGame {
  const { enemySpawnRate } = levels[game.level - 1]!
  const isEnemyDue = hasIntervalPassed(game.time, frameDuration, enemySpawnRate)
  const isPowerUpDue = hasIntervalPassed(game.time, frameDuration, powerUpSpawnInterval)
  return {
    ...game,
    enemies: isEnemyDue ? [...game.enemies, spawnEnemy(game, area)] : game.enemies,
    powerUps: isPowerUpDue ? [...game.powerUps, ...spawnPowerUp(area)] : game.powerUps,
  }
}

/** Subtracts the same time in every frame, because objects also move the same distance in every frame. */
function shortenActivePowerUp(game: DragonGame): DragonGame {
  if (!game.activePowerUp) return game
  const timeLeft = game.activePowerUp.timeLeft - secondsPerFrame
  return { ...game, activePowerUp: timeLeft > 0 ? { ...game.activePowerUp, timeLeft } : null }
}

export function advanceFrame(game: DragonGame, frameDuration: number, area: Area): DragonGame {
  const movedGame = moveObjects(steerShip(game, area), area)
  const collidedGame = applyCrashes(applyBulletHits(movedGame))
  if (collidedGame.lives <= 0) return collidedGame // a heart in the same frame comes too late
  return shortenActivePowerUp(spawnObjects(collectPowerUps(collidedGame), frameDuration, area))
}
