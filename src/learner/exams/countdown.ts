import { useEffect, useState } from 'react'
import { stored } from '@/api/stored'
import { useStableCallback } from '@/ui/action'
import type { RunningAttempt } from './types'

const startKey = (attemptId: number) => `exam_attempt_${attemptId}_start`
const pressKey = (examId: number) => `exam_${examId}_started_here`

/**
 * An attempt that this device starts has its whole time from the moment its questions show. The answer that names it
 * may get lost, so the exam is noted before.
 */
export const noteStart = (examId: number) => stored.set(pressKey(examId), 'true')

/**
 * When an attempt began by this device's clock, which may be far from the server's. What is found first stays until
 * the attempt is handed in.
 */
function startOnDevice({ id, exam_id, started_at }: RunningAttempt) {
  const known = stored.get(startKey(id))
  if (known) return Number(known)
  // Only an attempt from elsewhere goes by the server's start; where that can't be read, it has all its time.
  const told = stored.get(pressKey(exam_id)) ? NaN : Date.parse(started_at ?? '')
  const start = Number.isNaN(told) ? Date.now() : told
  stored.set(startKey(id), String(start))
  stored.remove(pressKey(exam_id))
  return start
}

export const forgetStart = (attemptId: number) => stored.remove(startKey(attemptId))

function secondsLeft(attempt: RunningAttempt) {
  const duration = attempt.exam?.duration
  if (!duration) return null
  const left = Math.floor((startOnDevice(attempt) - Date.now()) / 1000) + duration
  return Math.min(duration, Math.max(0, left))
}

/** The seconds left of an attempt, or null without a limit. `onEnd` comes at the end, or at once after it. */
export function useCountdown(attempt: RunningAttempt, onEnd: () => void): number | null {
  const [{ total, loadedAt }] = useState(() => ({
    total: secondsLeft(attempt),
    loadedAt: Date.now(),
  }))
  const [left, setLeft] = useState(total)
  const end = useStableCallback(onEnd)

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
