import { useEffect } from 'react'
import { useAuth } from '@/session/AuthProvider'
import { registerPushToken } from '@/session/pushToken'

/** Registers this browser for push messages, and again after each change of the user record. */
export function PushTokenRegistrar() {
  const { user } = useAuth()
  useEffect(() => {
    if (user) void registerPushToken()
  }, [user])
  return null
}
