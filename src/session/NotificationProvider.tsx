import { type ReactNode, createContext, use, useEffect, useMemo, useReducer, useState } from 'react'
import { withTimeout } from '@/api/request'
import { clearUnreadCount, followUnreadCount } from '@/platform/signal'
import { useRetry } from '@/ui/useLoaded'
import { useAuth } from './AuthProvider'
import { deleteNotification, getNotificationById, markAsRead } from './notifications'
import { currentUser } from './user'

interface UnreadState {
  unreadCount: number
  loading: boolean
  error?: string
}

/**
 * Resets the unread count to 0. The subscription below delivers the new count. The bell in the top
 * bar opens the notifications only afterwards, so don't wait long.
 */
async function markAllAsRead() {
  const id = currentUser()?.id
  if (!id) return
  try {
    await withTimeout(clearUnreadCount(id), 3000)
  } catch (failure) {
    console.error('Error marking all notifications as read:', failure)
  }
}

const notificationRequests = { markAllAsRead, markAsRead, deleteNotification, getNotificationById }

export type NotificationContext = UnreadState &
  typeof notificationRequests & { getUnreadCount: () => number }

const Context = createContext<NotificationContext | undefined>(undefined)

export function NotificationProvider({ children }: { children: ReactNode }) {
  const userId = useAuth().user?.id
  const [state, setState] = useState<UnreadState>({ unreadCount: 0, loading: true })
  const [retryCount, subscribeAgain] = useReducer((count: number) => count + 1, 0)
  useRetry(!state.loading && state.error, subscribeAgain)

  useEffect(() => {
    if (!userId) {
      setState((old) => ({ ...old, unreadCount: 0, loading: false }))
      return
    }
    setState((old) => ({ ...old, loading: true }))
    return followUnreadCount(
      userId,
      (unreadCount) => setState({ unreadCount, loading: false }),
      (failure) => {
        console.error('Error listening to user notification signal:', failure)
        const error = 'Failed to load notification status'
        setState((old) => ({ ...old, loading: false, error }))
      },
    )
  }, [userId, retryCount])

  const value = useMemo(
    () => ({ ...notificationRequests, ...state, getUnreadCount: () => state.unreadCount }),
    [state],
  )
  return <Context value={value}>{children}</Context>
}

/**
 * Returns the number of unread notifications and the functions that read, mark and delete
 * notifications.
 */
export const useNotifications = () => use(Context)!
