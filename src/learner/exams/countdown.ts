import { useEffect, useState } from 'react'
import { stored } from '@/api/stored'
import { useStableCallback } from '@/ui/action'
import type { RunningAttempt } from './types'

const startTimeKey = (attemptId: number) => `exam_attempt_${attemptId}_start`
const startedHereKey = (examId: number) => `exam_${examId}_started_here`

/**
 * Stores that an exam was started on this device. The attempt then gets its full time, beginning when its questions
 * appear. Call this function before the request that starts the exam, because the response can get lost
 * after the server has started the attempt.
 */
export const markExamStartedOnDevice = (examId: number) =>
  stored.set(startedHereKey(examId), 'true')

/**
 * Returns when the attempt started, according to this device's clock, which can differ from the server's. The time is
 * stored, so that reloading the page doesn't restart the countdown.
 */
function getStartTime({ id, exam_id, started_at }: RunningAttempt) {
  const storedStart = stored.get(startTimeKey(id))
  if (storedStart) return Number(storedStart)
  // Use the server's start time only for attempts that were started on another device. If that time is invalid,
  // the attempt gets its full time.
  const serverStart = stored.get(startedHereKey(exam_id)) ? NaN : Date.parse(started_at ?? '')
  const startTime = Number.isNaN(serverStart) ? Date.now() : serverStart
  stored.set(startTimeKey(id), String(startTime))
  stored.remove(startedHereKey(exam_id))
  return startTime
}

export const clearStartTime = (attemptId: number) => stored.remove(startTimeKey(attemptId))

function getSecondsLeft(attempt: RunningAttempt) {
  const duration = attempt.exam?.duration
  if (!duration) return null
  const seconds = Math.floor((getStartTime(attempt) - Date.now()) / 1000) + duration
  return Math.min(duration, Math.max(0, seconds))
}

/** Returns the seconds left, or null if the exam has no time limit. Calls `onEnd` when the time is over. */
export function useCountdown(attempt: RunningAttempt, onEnd: () => void): number | null {
  const [{ totalSeconds, loadedAt }] = useState(() => ({
    totalSeconds: getSecondsLeft(attempt),
    loadedAt: Date.now(),
  }))
  const [secondsLeft, setSecondsLeft] = useState(totalSeconds)
  const handleEnd = useStableCallback(onEnd)

  useEffect(() => {
    if (totalSeconds === null) return
    if (totalSeconds === 0) return handleEnd()
    let countedSeconds = 0
    const timer = setInterval(() => {
      countedSeconds += 1
      // The timer pauses while a phone sleeps, and the clock can be set back, so the longer time counts.
      const secondsByClock = Math.floor((Date.now() - loadedAt) / 1000)
      const secondsPassed = Math.max(countedSeconds, secondsByClock)
      setSecondsLeft(Math.max(0, totalSeconds - secondsPassed))
      if (secondsPassed < totalSeconds) return
      clearInterval(timer)
      handleEnd()
    }, 1000)
    return () => clearInterval(timer)
  }, [totalSeconds, loadedAt, handleEnd])
  return secondsLeft
}
