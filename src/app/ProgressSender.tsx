import { useCallback, useEffect, useState } from 'react'
import { sendUnsent } from '@/offline/lessonProgress'
import { useAuth } from '@/session/AuthProvider'
import { useRetryOnline } from '@/ui/newest'

/** Sends what the learner has finished without a network, now and whenever there is one again. */
export function ProgressSender() {
  const id = useAuth().user?.id
  const [failure, setFailure] = useState<unknown>()
  const send = useCallback(async () => {
    if (id !== undefined) setFailure((await sendUnsent(id)).failure)
  }, [id])
  useEffect(() => {
    void send()
    window.addEventListener('online', send)
    return () => window.removeEventListener('online', send)
  }, [send])
  useRetryOnline(failure, send)
  return null
}
