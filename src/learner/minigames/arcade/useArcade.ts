import { useEffect, useRef, useState } from 'react'
import {
  playClickSound,
  playCompleteSound,
  playMatchSound,
  playWrongSound,
} from '@/learner/activity-kit/audio/sounds'
import { useStableCallback } from '@/ui/action'

export const levelCount = 3

/** One attempt at a level. */
export interface Attempt {
  score: number
  lives: number
  streak: number
  /** Milliseconds played. */
  time: number
  hits: number
  /** Hits that win the level. */
  target: number
}

/** The same for both games: what a hit is worth, by the streak before it. */
export const withHit = <Game extends Attempt>(game: Game): Game => ({
  ...game,
  score: game.score + 100 + 10 * game.streak,
  streak: game.streak + 1,
  hits: game.hits + 1,
})

export const withLoss = <Game extends Attempt>(game: Game): Game => ({
  ...game,
  lives: game.lives - 1,
  streak: 0,
})

/** Whether something that comes every so often came due in the step that has just passed. */
export const isDue = (time: number, step: number, every: number) =>
  Math.floor(time / every) > Math.floor((time - step) / every)

/** A longer step would be time in which the page was hidden, and nobody could play. */
const longestStep = 100

interface ArcadeRules<Game> {
  begin: (level: number) => Game
  /** One display frame. */
  step: (game: Game, milliseconds: number) => Game
}

export type Phase = 'menu' | 'playing' | 'gameOver' | 'completed'

/** A game that runs frame by frame through three levels, each from its own menu. */
export function useArcade<Game extends Attempt>({ begin, step }: ArcadeRules<Game>) {
  const [phase, setPhase] = useState<Phase>('menu')
  const [level, setLevel] = useState(1)
  const [game, setGame] = useState(() => begin(1))
  // A frame, a key and a shot between two drawings each change the newest state.
  const now = useRef({ phase, game })

  const show = (next: Phase) => {
    now.current.phase = next
    setPhase(next)
  }
  const change = useStableCallback((by: (game: Game) => Game) => {
    if (now.current.phase !== 'playing') return
    const before = now.current.game
    const after = by(before)
    now.current.game = after
    setGame(after)
    if (after.hits > before.hits) playMatchSound()
    if (after.lives < before.lives) playWrongSound()
    if (after.hits >= after.target) {
      show('completed')
      playCompleteSound()
    } else if (after.lives <= 0) show('gameOver')
  })

  const isPlaying = phase === 'playing'
  const pass = useStableCallback((milliseconds: number) =>
    change((old) => step({ ...old, time: old.time + milliseconds }, milliseconds)),
  )
  useEffect(() => {
    if (!isPlaying) return undefined
    let last = performance.now()
    let frame = requestAnimationFrame(function draw(time) {
      pass(Math.min(Math.max(0, time - last), longestStep))
      last = time
      frame = requestAnimationFrame(draw)
    })
    return () => cancelAnimationFrame(frame)
  }, [isPlaying, pass])

  const toMenu = (next: number) => () => {
    playClickSound()
    setLevel(next)
    show('menu')
  }
  return {
    phase,
    level,
    game,
    change,
    start() {
      playClickSound()
      now.current.game = begin(level)
      setGame(now.current.game)
      show('playing')
    },
    next: toMenu(level === levelCount ? 1 : level + 1),
    leave: toMenu(1),
  }
}

export type Arcade = Omit<ReturnType<typeof useArcade<Attempt>>, 'change'>
