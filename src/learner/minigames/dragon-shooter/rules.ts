import { type Attempt, isDue, withHit, withLoss } from '../arcade/useArcade'
import { type PowerUpType, levels, powerUps } from './levels'

interface Thing {
  id: number
  /** The top left corner, in pixels of the play area. */
  x: number
  y: number
  speed: number
}

export interface DragonBullet extends Thing {
  damage: number
}

export interface DragonEnemy extends Thing {
  type: string
  color: string
  health: number
  maxHealth: number
}

export interface DragonPowerUp extends Thing {
  type: PowerUpType
}

export type Direction = 'left' | 'right' | 'up' | 'down'

export interface DragonGame extends Attempt {
  level: number
  ship: { x: number; y: number }
  held: ReadonlySet<Direction>
  bullets: DragonBullet[]
  enemies: DragonEnemy[]
  powerUps: DragonPowerUp[]
  active: { type: PowerUpType; timeLeft: number } | null
  /** Power-ups collected in this attempt. */
  collected: number
}

export interface Area {
  width: number
  height: number
}

type Box = [width: number, height: number]
const ship: Box = [50, 50]
const bullet: Box = [10, 20]
const enemy: Box = [60, 60]
const powerUp: Box = [40, 40]
type Place = { x: number; y: number }

const overlaps = (a: Place, [aw, ah]: Box, b: Place, [bw, bh]: Box) =>
  a.x < b.x + bw && a.x + aw > b.x && a.y < b.y + bh && a.y + ah > b.y

export const begin = (level: number, { width, height }: Area): DragonGame => ({
  level,
  score: 0,
  lives: 3,
  streak: 0,
  time: 0,
  hits: 0,
  target: levels[level - 1]!.enemiesPerLevel,
  ship: { x: width / 2 - 25, y: height - 100 },
  held: new Set(),
  bullets: [],
  enemies: [],
  powerUps: [],
  active: null,
  collected: 0,
})

const within = (value: number, most: number) => Math.max(0, Math.min(value, most))

export const moveTo = (game: DragonGame, { x, y }: Place, area: Area): DragonGame => ({
  ...game,
  ship: { x: within(x, area.width - ship[0]), y: within(y, area.height - ship[1]) },
})

function steered(game: DragonGame, area: Area): DragonGame {
  const { held } = game
  const way = (back: Direction, forward: Direction) =>
    held.has(forward) ? 5 : held.has(back) ? -5 : 0
  const x = way('left', 'right')
  const y = way('up', 'down')
  return x || y ? moveTo(game, { x: game.ship.x + x, y: game.ship.y + y }, area) : game
}

const newId = (game: DragonGame) => game.time + Math.random()

export const fireShot = (game: DragonGame, damage: number, from = game.ship): DragonGame => ({
  ...game,
  bullets: [...game.bullets, { id: newId(game), x: from.x + 20, y: from.y, speed: 8, damage }],
})

function spawnEnemy(game: DragonGame, { width }: Area): DragonEnemy {
  const level = levels[game.level - 1]!
  const kind = Math.floor(Math.random() * level.enemyTypes.length)
  const health = Math.random() < 0.5 ? 1 : 2
  return {
    id: newId(game),
    type: level.enemyTypes[kind]!,
    color: level.enemyColors[kind]!,
    x: Math.random() * (width - enemy[0]),
    y: -enemy[1],
    speed: level.enemySpeed + Math.random(),
    health,
    maxHealth: health,
  }
}

function spawnPowerUp(game: DragonGame, { width }: Area): DragonPowerUp[] {
  if (Math.random() > 0.3) return []
  const types = Object.keys(powerUps) as PowerUpType[]
  const type = types[Math.floor(Math.random() * types.length)]!
  const x = Math.random() * (width - powerUp[0])
  return [{ id: newId(game), type, x, y: -powerUp[1], speed: 2 }]
}

function bulletsHit(game: DragonGame): DragonGame {
  let after: DragonGame = { ...game, bullets: [] }
  for (const shot of game.bullets) {
    const target = after.enemies.find((one) => overlaps(shot, bullet, one, enemy))
    if (!target) {
      after.bullets.push(shot)
      continue
    }
    const health = target.health - shot.damage
    after.enemies = after.enemies.flatMap((one) =>
      one !== target ? one : health > 0 ? { ...one, health } : [],
    )
    if (health <= 0) after = withHit(after)
  }
  return after
}

function shipHit(game: DragonGame): DragonGame {
  const crashes = game.enemies.filter((one) => overlaps(game.ship, ship, one, enemy))
  if (!crashes.length) return game
  const after = { ...game, enemies: game.enemies.filter((one) => !crashes.includes(one)) }
  return game.active?.type === 'shield' ? after : crashes.reduce<DragonGame>(withLoss, after)
}

function collect(game: DragonGame): DragonGame {
  const found = game.powerUps.filter((one) => overlaps(game.ship, ship, one, powerUp))
  return found.reduce<DragonGame>(
    (after, { type }) => ({
      ...after,
      collected: after.collected + 1,
      ...(type === 'health'
        ? { lives: Math.min(5, after.lives + 1) }
        : { active: { type, timeLeft: 10 } }),
    }),
    { ...game, powerUps: game.powerUps.filter((one) => !found.includes(one)) },
  )
}

export function step(game: DragonGame, milliseconds: number, area: Area): DragonGame {
  const fall = <T extends Thing>(things: T[]) =>
    things.map((thing) => ({ ...thing, y: thing.y + thing.speed }))
  const isIn = ({ y }: Thing) => y <= area.height + 50

  let after = steered(game, area)
  const enemies = fall(after.enemies)
  const escaped = enemies.filter((one) => !isIn(one))
  after = {
    ...after,
    bullets: after.bullets
      .map((shot) => ({ ...shot, y: shot.y - shot.speed }))
      .filter(({ y }) => y > -20),
    enemies: enemies.filter(isIn),
    powerUps: fall(after.powerUps).filter(isIn),
  }
  after = escaped.reduce<DragonGame>(withLoss, after)
  after = collect(shipHit(bulletsHit(after)))

  if (isDue(game.time, milliseconds, levels[game.level - 1]!.enemySpawnRate)) {
    after.enemies = [...after.enemies, spawnEnemy(game, area)]
  }
  if (isDue(game.time, milliseconds, 8000)) {
    after.powerUps = [...after.powerUps, ...spawnPowerUp(game, area)]
  }
  if (after.active) {
    const timeLeft = after.active.timeLeft - 0.016
    after.active = timeLeft > 0 ? { ...after.active, timeLeft } : null
  }
  return after
}
