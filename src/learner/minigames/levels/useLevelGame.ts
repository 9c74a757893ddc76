import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import {
  playClickSound,
  playCompleteSound,
  playMatchSound,
  playWrongSound,
} from '@/learner/activity-kit/audio/sounds'
import { useEverySecond, useCancellableTimers } from '../run'

const levelCount = 3
export const fullLives = 3
export const hintCount = 3

/** The rules in which the games with levels differ. */
export interface LevelRules {
  /** Part of the game's translation keys. */
  name: 'wordMatching' | 'wordSwipe'
  getTimeLimit: (level: number) => number
  getBonus: (result: { level: number; secondsLeft: number; hasFullLives: boolean }) => number
  /** Points that a hint costs, and how long the hint is visible. */
  hint: { cost: number; milliseconds: number }
  /** Milliseconds between the last hit of a level and the bonus. */
  bonusDelay: number
}

export interface LevelRun {
  phase: 'playing' | 'gameOver' | 'completed'
  /** Changes with each restart, so that the board is dealt again even if the level stays the same. */
  runNumber: number
  level: number
  score: number
  secondsLeft: number
  lives: number
  streak: number
  bestStreak: number
  hits: number
  hintsUsed: number
  /** The id of the word that the visible hint explains. */
  activeHint: { id: number | string } | null
  message: { type: 'success' | 'error'; text: string } | null
  /** True from the moment the level is won or lost. The clock is stopped, and the result can't change. */
  isLevelOver: boolean
}

const newRun = (rules: LevelRules, runNumber = 0): LevelRun => ({
  phase: 'playing',
  runNumber,
  level: 1,
  score: 0,
  secondsLeft: rules.getTimeLimit(1),
  lives: fullLives,
  streak: 0,
  bestStreak: 0,
  hits: 0,
  hintsUsed: 0,
  activeHint: null,
  message: null,
  isLevelOver: false,
})

/** Counts points, lives, hints and time over three levels. Each game manages its own board. */
export function useLevelGame(rules: LevelRules) {
  const { t } = useTranslation()
  const timers = useCancellableTimers()
  const [run, setRun] = useState(() => newRun(rules))
  // Timers and quick presses can run before React renders, so a ref holds the latest state.
  const latestRun = useRef(run)
  const updateRun = (changes: Partial<LevelRun>) => {
    latestRun.current = { ...latestRun.current, ...changes }
    setRun(latestRun.current)
  }
  const texts = `minigames:games.${rules.name}`

  const showMessage = (type: 'success' | 'error', text: string) => {
    const message = { type, text }
    updateRun({ message })
    return () => {
      // Don't remove a newer message that has replaced this one.
      if (latestRun.current.message === message) updateRun({ message: null })
    }
  }
  const showMessageBriefly = (type: 'success' | 'error', text: string) =>
    timers.schedule(2000, showMessage(type, text))

  const loseGame = () => {
    updateRun({ phase: 'gameOver', isLevelOver: true })
    playWrongSound()
  }
  useEverySecond(run.phase === 'playing' && !run.isLevelOver, () => {
    updateRun({ secondsLeft: latestRun.current.secondsLeft - 1 })
    if (latestRun.current.secondsLeft <= 0) loseGame()
  })

  const completeLevel = () => {
    const { level, secondsLeft, lives } = latestRun.current
    updateRun({ isLevelOver: true })
    timers.schedule(rules.bonusDelay, () => {
      const bonus = rules.getBonus({ level, secondsLeft, hasFullLives: lives === fullLives })
      updateRun({ score: latestRun.current.score + bonus })
      playCompleteSound()
      if (level === levelCount) {
        updateRun({ phase: 'completed' })
        return playCompleteSound()
      }
      showMessage('success', t(`${texts}.levelComplete`, { level, bonus }))
      timers.schedule(3000, () =>
        updateRun({
          level: level + 1,
          secondsLeft: rules.getTimeLimit(level + 1),
          lives: fullLives,
          message: null,
          activeHint: null,
          isLevelOver: false,
        }),
      )
    })
  }

  return {
    run,
    /** Counts a correct answer. With `isLast`, the level is completed. */
    addHit(
      getPoints: (run: LevelRun) => number,
      getText: (points: number) => string,
      isLast: boolean,
    ) {
      const points = getPoints(latestRun.current)
      const streak = latestRun.current.streak + 1
      updateRun({
        score: latestRun.current.score + points,
        streak,
        bestStreak: Math.max(latestRun.current.bestStreak, streak),
        hits: latestRun.current.hits + 1,
      })
      showMessageBriefly('success', getText(points))
      playMatchSound()
      if (isLast && !latestRun.current.isLevelOver) completeLevel()
    },
    addMiss(text: string) {
      const lives = Math.max(0, latestRun.current.lives - 1)
      updateRun({ lives, streak: 0 })
      showMessageBriefly('error', text)
      playWrongSound()
      if (lives > 0 || latestRun.current.isLevelOver) return
      updateRun({ isLevelOver: true })
      timers.schedule(1000, loseGame)
    },
    /** Shows a hint for a random id from the list. Does nothing if the list is empty or no hints are left. */
    showHint(ids: (number | string)[]) {
      if (!ids.length || latestRun.current.hintsUsed === hintCount) return
      const activeHint = { id: ids[Math.floor(Math.random() * ids.length)]! }
      updateRun({
        activeHint,
        hintsUsed: latestRun.current.hintsUsed + 1,
        score: Math.max(0, latestRun.current.score - rules.hint.cost),
      })
      playClickSound()
      timers.schedule(rules.hint.milliseconds, () => {
        if (latestRun.current.activeHint === activeHint) updateRun({ activeHint: null })
      })
    },
    restart() {
      timers.cancelAll()
      updateRun(newRun(rules, latestRun.current.runNumber + 1))
    },
  }
}

export type LevelGame = ReturnType<typeof useLevelGame>
