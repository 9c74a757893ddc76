import { useCallback, useEffect, useState } from 'react'
import { sentLessons } from '@/offline/lessonProgress'
import { sendUnsent } from '@/offline/lessonSender'
import { useAuth } from '@/session/AuthProvider'
import { refreshLevel } from '@/session/gamification'
import { useRetryOnline } from '@/ui/newest'

/** Sends what the learner has finished without a network, now and whenever there is one again. */
export function ProgressSender() {
  const id = useAuth().user?.id
  const [failure, setFailure] = useState<unknown>()
  const send = useCallback(async () => {
    if (id === undefined) return
    const before = sentLessons()
    const { failure: newest } = await sendUnsent(id)
    setFailure(newest)
    if (sentLessons() > before) refreshLevel()
  }, [id])
  useEffect(() => {
    void send()
    window.addEventListener('online', send)
    return () => window.removeEventListener('online', send)
  }, [send])
  useRetryOnline(failure, send)
  return null
}
