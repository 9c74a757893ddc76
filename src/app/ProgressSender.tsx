import { useCallback, useEffect, useState } from 'react'
import { courseService } from '@/offline/courseService'
import { sendUnsentLessons } from '@/offline/lessonSender'
import { useAuth } from '@/session/AuthProvider'
import { refreshLevel } from '@/session/gamification'
import { useSession } from '@/session/user'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useRetryOnline } from '@/ui/useLoaded'

/**
 * Sends the lesson results that the server hasn't received yet: when the client starts, when the
 * network returns, when the learner returns to the app, and after an expired session was renewed.
 */
export function ProgressSender() {
  const id = useAuth().user?.id
  const hasExpired = useSession((session) => session.hasExpired)
  const [lastFailure, setLastFailure] = useState<unknown>()
  const send = useCallback(async () => {
    if (id === undefined || hasExpired) return
    const countBefore = courseService.savedChangeCount
    const { failure } = await sendUnsentLessons(id) // the failure of the last lesson only
    setLastFailure(failure)
    const wasAnyLessonSent = courseService.savedChangeCount > countBefore
    if (wasAnyLessonSent) refreshLevel()
  }, [id, hasExpired])
  useEffect(() => void send(), [send])
  useOnAppReturn(send)
  useRetryOnline(lastFailure, send)
  return null
}
