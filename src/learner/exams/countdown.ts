import { useEffect, useState } from 'react'
import { useStable } from '@/ui/action'
import type { RunningAttempt } from './types'

const secondsLeft = ({ started_at, exam }: RunningAttempt) => {
  if (!exam?.duration) return null
  // An attempt whose start isn't known has all its time.
  const start = started_at ? Date.parse(started_at) : Date.now()
  const end = start + exam.duration * 1000
  return Math.max(0, Math.floor((end - Date.now()) / 1000))
}

/** The seconds left of an attempt, or null without a limit. `onEnd` comes at the end, or at once after it. */
export function useCountdown(attempt: RunningAttempt, onEnd: () => void): number | null {
  const [{ total, loadedAt }] = useState(() => ({
    total: secondsLeft(attempt),
    loadedAt: Date.now(),
  }))
  const [left, setLeft] = useState(total)
  const end = useStable(onEnd)

  useEffect(() => {
    if (total === null) return
    if (total === 0) return end()
    let ticks = 0
    const timer = setInterval(() => {
      ticks += 1
      // A phone that sleeps gets no ticks, and its learner no more time.
      const passed = Math.max(ticks, Math.floor((Date.now() - loadedAt) / 1000))
      setLeft(Math.max(0, total - passed))
      if (passed < total) return
      clearInterval(timer)
      end()
    }, 1000)
    return () => clearInterval(timer)
  }, [total, loadedAt, end])
  return left
}
