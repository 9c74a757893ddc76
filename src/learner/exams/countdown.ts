import { useEffect, useState } from 'react'
import { stored } from '@/api/stored'
import type { ExamAttempt } from '@/records/exam'
import { currentUser } from '@/session/user'
import { useStableCallback } from '@/ui/action'
import type { RunningAttempt } from './types'

const startTimeKey = (attemptId: number) => `exam_attempt_${attemptId}_start`
/** Contains the learner's id, because several learners can start the same exam on one device. */
const startRequestKey = (examId: number) => `exam_${examId}_start_request_${currentUser()?.id}`

/**
 * Stores when the learner has pressed the start button. Call this function before the request, because the response can
 * get lost after the server has started the attempt.
 */
export const storeStartRequest = (examId: number) =>
  stored.set(startRequestKey(examId), String(Date.now()))

/** Call this function if the server hasn't started an attempt after the press. */
export const deleteStartRequest = (examId: number) => stored.remove(startRequestKey(examId))

/**
 * Stores when an attempt started, according to this device's clock, which can differ from the server's. With the stored
 * time, reloading the page doesn't restart the countdown.
 */
export function storeStartTime(attemptId: number, startTime = Date.now()) {
  stored.set(startTimeKey(attemptId), String(startTime))
  return startTime
}

/** The device's clock can differ from the server's by so many seconds. */
const clockTolerance = 60

/**
 * Returns whether the server has just started this attempt. If another one was running, the server returns that one
 * instead. An attempt whose time seems to be over is new, too: the device's clock is wrong.
 */
export function isNewAttempt({ id, started_at }: ExamAttempt, duration: number) {
  const secondsPassed = (Date.now() - Date.parse(started_at ?? '')) / 1000
  const wasRunning = secondsPassed > clockTolerance && secondsPassed < duration
  return !stored.get(startTimeKey(id)) && !wasRunning
}

/**
 * The attempt that the learner has just started on this device. Its time begins when its questions appear, which can take
 * long on a slow network. Undefined as soon as the learner has left the attempt's page.
 */
let newAttemptId: number | undefined

export function setNewAttempt(attemptId: number | undefined) {
  newAttemptId = attemptId
}

function getStartTime({ id, exam_id, started_at }: RunningAttempt) {
  if (id === newAttemptId) return storeStartTime(id)
  const storedStart = stored.get(startTimeKey(id))
  if (storedStart) return Number(storedStart)
  // The attempt was started on another device, or the response to its start was lost. Use the later of the
  // server's start time and the press on the start button: if this device's clock is ahead of the server's,
  // a new attempt could otherwise end at once.
  const serverStart = Date.parse(started_at ?? '')
  const startRequest = Number(stored.get(startRequestKey(exam_id)))
  const startTime = Math.min(Math.max(serverStart, startRequest), Date.now())
  // If the server's start time is invalid, the attempt gets its full time.
  return storeStartTime(id, Number.isNaN(startTime) ? undefined : startTime)
}

export function clearStartTime({ id, exam_id }: RunningAttempt) {
  stored.remove(startTimeKey(id))
  deleteStartRequest(exam_id)
}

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
