import { useEffect, useState } from 'react'
import { stored } from '@/api/stored'
import { useStable } from '@/ui/action'
import type { RunningAttempt } from './types'

const startKey = (attemptId: number) => `exam_attempt_${attemptId}_start`

/**
 * When an attempt began by this device's clock, which may be far from the server's. What it is told first
 * stays until the attempt is handed in.
 */
export function startOnDevice(attemptId: number, start = Date.now()) {
  const known = stored.get(startKey(attemptId))
  if (known) return Number(known)
  stored.set(startKey(attemptId), String(start))
  return start
}

export const forgetStart = (attemptId: number) => stored.remove(startKey(attemptId))

function secondsLeft({ id, started_at, exam }: RunningAttempt) {
  if (!exam?.duration) return null
  // Only an attempt from elsewhere goes by the server's start; where that can't be read, it has all its time.
  const told = Date.parse(started_at ?? '')
  const start = startOnDevice(id, Number.isNaN(told) ? undefined : told)
  const left = Math.floor((start - Date.now()) / 1000) + exam.duration
  return Math.min(exam.duration, Math.max(0, left))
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
