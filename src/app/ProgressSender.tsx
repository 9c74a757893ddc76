import { useCallback, useEffect, useState } from 'react'
import { getSentLessonCount } from '@/offline/lessonProgress'
import { sendUnsentLessons } from '@/offline/lessonSender'
import { useAuth } from '@/session/AuthProvider'
import { refreshLevel } from '@/session/gamification'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useRetryOnline } from '@/ui/useLoaded'

/**
 * Sends the lesson results that the server hasn't received yet: when the client starts, when the
 * network returns, and when the learner returns to the app.
 */
export function ProgressSender() {
  const id = useAuth().user?.id
  const [lastFailure, setLastFailure] = useState<unknown>()
  const send = useCallback(async () => {
    if (id === undefined) return
    const countBefore = getSentLessonCount()
    const { failure } = await sendUnsentLessons(id) // the failure of the last lesson only
    setLastFailure(failure)
    const wasAnyLessonSent = getSentLessonCount() > countBefore
    if (wasAnyLessonSent) refreshLevel()
  }, [id])
  useEffect(() => void send(), [send])
  useOnAppReturn(send)
  useRetryOnline(lastFailure, send)
  return null
}
