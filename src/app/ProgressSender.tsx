import { useEffect } from 'react'
import { sendUnsent } from '@/learner/activity-kit/unsentProgress'
import { useAuth } from '@/session/AuthProvider'

/** Sends what the learner has finished without a network, now and whenever there is one again. */
export function ProgressSender() {
  const id = useAuth().user?.id
  useEffect(() => {
    if (id === undefined) return undefined
    const send = () => void sendUnsent(id)
    send()
    window.addEventListener('online', send)
    return () => window.removeEventListener('online', send)
  }, [id])
  return null
}
