import { useEffect, useRef, useState } from 'react'
import {
  playClickSound,
  playCompleteSound,
  playMatchSound,
  playWrongSound,
} from '@/learner/activity-kit/audio/sounds'
import { useStableCallback } from '@/ui/action'

export const levelCount = 3

/** State that both arcade games have while a level is played. */
export interface Attempt {
  score: number
  lives: number
  streak: number
  /** Playing time in milliseconds. */
  time: number
  hits: number
  hitsToWin: number
}

/** Counts a hit. Each hit in a row gives ten more points than the one before. */
export const rewardPlayer = <Game extends Attempt>(game: Game): Game => ({
  ...game,
  score: game.score + 100 + 10 * game.streak,
  streak: game.streak + 1,
  hits: game.hits + 1,
})

export const removeLives = <Game extends Attempt>(game: Game, count: number): Game =>
  count > 0 ? { ...game, lives: game.lives - count, streak: 0 } : game

/** Returns whether a multiple of `interval` milliseconds was reached during the last frame. */
export const hasIntervalPassed = (time: number, frameDuration: number, interval: number) =>
  Math.floor(time / interval) > Math.floor((time - frameDuration) / interval)

/** Longer pauses between two frames don't count as playing time, because the page was hidden. */
const maxFrameDuration = 100

interface ArcadeRules<Game> {
  createGame: (level: number) => Game
  advanceFrame: (game: Game, milliseconds: number) => Game
}

export type Phase = 'menu' | 'playing' | 'gameOver' | 'completed'

/**
 * Runs an arcade game with three levels. The game changes in every display frame, and each level starts from a menu.
 */
export function useArcadeGame<Game extends Attempt>({
  createGame,
  advanceFrame,
}: ArcadeRules<Game>) {
  const [phase, setPhase] = useState<Phase>('menu')
  const [level, setLevel] = useState(1)
  const [game, setGame] = useState(() => createGame(1))
  // Frames, keys and shots can change the game several times before React renders, so a ref holds the latest state.
  const latest = useRef({ phase, game })

  const changePhase = (newPhase: Phase) => {
    latest.current.phase = newPhase
    setPhase(newPhase)
  }
  const updateGame = useStableCallback((update: (game: Game) => Game) => {
    if (latest.current.phase !== 'playing') return
    const previousGame = latest.current.game
    const nextGame = update(previousGame)
    latest.current.game = nextGame
    setGame(nextGame)
    if (nextGame.hits > previousGame.hits) playMatchSound()
    if (nextGame.lives < previousGame.lives) playWrongSound()
    if (nextGame.hits >= nextGame.hitsToWin) {
      changePhase('completed')
      playCompleteSound()
    } else if (nextGame.lives <= 0) changePhase('gameOver')
  })

  const isPlaying = phase === 'playing'
  const advanceTime = useStableCallback((milliseconds: number) =>
    updateGame((old) => advanceFrame({ ...old, time: old.time + milliseconds }, milliseconds)),
  )
  useEffect(() => {
    if (!isPlaying) return undefined
    let lastTime = performance.now()
    let frame = requestAnimationFrame(function draw(time) {
      advanceTime(Math.min(Math.max(0, time - lastTime), maxFrameDuration))
      lastTime = time
      frame = requestAnimationFrame(draw)
    })
    return () => cancelAnimationFrame(frame)
  }, [isPlaying, advanceTime])

  const openMenu = (menuLevel: number) => () => {
    playClickSound()
    setLevel(menuLevel)
    changePhase('menu')
  }
  return {
    phase,
    level,
    game,
    updateGame,
    start() {
      playClickSound()
      latest.current.game = createGame(level)
      setGame(latest.current.game)
      changePhase('playing')
    },
    goToNextLevel: openMenu(level === levelCount ? 1 : level + 1),
    goToFirstLevel: openMenu(1),
  }
}

export type Arcade = Omit<ReturnType<typeof useArcadeGame<Attempt>>, 'updateGame'>
