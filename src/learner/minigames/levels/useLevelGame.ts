import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import {
  playClickSound,
  playCompleteSound,
  playMatchSound,
  playWrongSound,
} from '@/learner/activity-kit/audio/sounds'
import { useClock, useRun } from '../run'

const levelCount = 3
export const fullLives = 3
export const hintCount = 3

/** What differs between the games that are played in levels. */
export interface LevelRules {
  /** Names the game's texts in the catalogues. */
  name: 'wordMatching' | 'wordSwipe'
  secondsOf: (level: number) => number
  bonusOf: (end: { level: number; seconds: number; isUnhurt: boolean }) => number
  /** Points that a hint costs, and how long it shows. */
  hint: { cost: number; milliseconds: number }
  /** From the last hit of a level to its bonus, in milliseconds. */
  untilBonus: number
}

export interface LevelRun {
  phase: 'playing' | 'gameOver' | 'completed'
  /** New for each run, so that a restart on the first level deals anew too. */
  number: number
  level: number
  score: number
  seconds: number
  lives: number
  streak: number
  bestStreak: number
  hits: number
  hintsUsed: number
  /** The id of what the hint is about. */
  hinted: { id: number | string } | null
  message: { type: 'success' | 'error'; text: string } | null
  /** The level is won or lost; the clock stands, and nothing decides it again. */
  isDecided: boolean
}

const newRun = (rules: LevelRules, number = 0): LevelRun => ({
  phase: 'playing',
  number,
  level: 1,
  score: 0,
  seconds: rules.secondsOf(1),
  lives: fullLives,
  streak: 0,
  bestStreak: 0,
  hits: 0,
  hintsUsed: 0,
  hinted: null,
  message: null,
  isDecided: false,
})

/** A run through three levels, with lives, a streak, hints and a clock. The board belongs to the game. */
export function useLevelGame(rules: LevelRules) {
  const { t } = useTranslation()
  const steps = useRun()
  const [run, setRun] = useState(() => newRun(rules))
  // Delayed steps and two presses in a row all see the newest state.
  const now = useRef(run)
  const change = (part: Partial<LevelRun>) => {
    now.current = { ...now.current, ...part }
    setRun(now.current)
  }
  const texts = `minigames:games.${rules.name}`

  const say = (type: 'success' | 'error', text: string) => {
    const message = { type, text }
    change({ message })
    return () => {
      // A newer message has taken its place.
      if (now.current.message === message) change({ message: null })
    }
  }
  const sayBriefly = (type: 'success' | 'error', text: string) => steps.later(2000, say(type, text))

  const lose = () => {
    change({ phase: 'gameOver', isDecided: true })
    playWrongSound()
  }
  useClock(run.phase === 'playing' && !run.isDecided, () => {
    change({ seconds: now.current.seconds - 1 })
    if (now.current.seconds <= 0) lose()
  })

  const win = () => {
    const { level, seconds, lives } = now.current
    change({ isDecided: true })
    steps.later(rules.untilBonus, () => {
      const bonus = rules.bonusOf({ level, seconds, isUnhurt: lives === fullLives })
      change({ score: now.current.score + bonus })
      playCompleteSound()
      if (level === levelCount) {
        change({ phase: 'completed' })
        return playCompleteSound()
      }
      say('success', t(`${texts}.levelComplete`, { level, bonus }))
      steps.later(3000, () =>
        change({
          level: level + 1,
          seconds: rules.secondsOf(level + 1),
          lives: fullLives,
          message: null,
          hinted: null,
          isDecided: false,
        }),
      )
    })
  }

  return {
    run,
    /** The learner found something. The game says what it is worth and whether it was the level's last. */
    hit(worth: (run: LevelRun) => number, text: (points: number) => string, isLast: boolean) {
      const points = worth(now.current)
      const streak = now.current.streak + 1
      change({
        score: now.current.score + points,
        streak,
        bestStreak: Math.max(now.current.bestStreak, streak),
        hits: now.current.hits + 1,
      })
      sayBriefly('success', text(points))
      playMatchSound()
      if (isLast && !now.current.isDecided) win()
    },
    miss(text: string) {
      const lives = Math.max(0, now.current.lives - 1)
      change({ lives, streak: 0 })
      sayBriefly('error', text)
      playWrongSound()
      if (lives > 0 || now.current.isDecided) return
      change({ isDecided: true })
      steps.later(1000, lose)
    },
    /** Shows a hint for one of these; for none of them nothing is spent. */
    hint(ids: (number | string)[]) {
      if (!ids.length || now.current.hintsUsed === hintCount) return
      const hinted = { id: ids[Math.floor(Math.random() * ids.length)]! }
      change({
        hinted,
        hintsUsed: now.current.hintsUsed + 1,
        score: Math.max(0, now.current.score - rules.hint.cost),
      })
      playClickSound()
      steps.later(rules.hint.milliseconds, () => {
        if (now.current.hinted === hinted) change({ hinted: null })
      })
    },
    restart() {
      steps.end()
      change(newRun(rules, now.current.number + 1))
    },
  }
}

export type LevelGame = ReturnType<typeof useLevelGame>
