import { useCallback, useEffect, useState } from 'react'
import { getSentLessonCount } from '@/offline/lessonProgress'
import { sendUnsent } from '@/offline/lessonSender'
import { useAuth } from '@/session/AuthProvider'
import { refreshLevel } from '@/session/gamification'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useRetryOnline } from '@/ui/useLoaded'

/** Sends the finished lessons that wait, now and whenever the network or the learner comes back. */
export function ProgressSender() {
  const id = useAuth().user?.id
  const [failure, setFailure] = useState<unknown>()
  const send = useCallback(async () => {
    if (id === undefined) return
    const before = getSentLessonCount()
    const { failure: newest } = await sendUnsent(id)
    setFailure(newest)
    if (getSentLessonCount() > before) refreshLevel()
  }, [id])
  useEffect(() => void send(), [send])
  useOnAppReturn(send)
  useRetryOnline(failure, send)
  return null
}
