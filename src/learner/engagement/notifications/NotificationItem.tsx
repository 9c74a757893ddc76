import { useRef, useState } from 'react'
import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import { useNotifications } from '@/session/NotificationProvider'
import type { Notification } from '@/session/notifications'
import { useAction } from '@/ui/action'
import { createTimeFormatter } from '@/ui/times'
import { useNow } from '@/ui/useNow'
import { NotificationIcon } from './NotificationIcon'

const units: [seconds: number, name: string][] = [
  [31_536_000, 'năm'],
  [2_592_000, 'tháng'],
  [86_400, 'ngày'],
  [3600, 'giờ'],
  [60, 'phút'],
]

const createAgeFormatter = (now: Date) =>
  createTimeFormatter((time) => {
    const ageInSeconds = Math.max(0, Math.trunc((now.getTime() - time.getTime()) / 1000))
    const [unitSeconds, unitName] = units.find(([minSeconds]) => ageInSeconds >= minSeconds) ?? [
      1,
      'giây',
    ]
    return `${Math.floor(ageInSeconds / unitSeconds)} ${unitName} trước`
  }, '')

const actionClass =
  'min-h-8 rounded-lg px-2 text-sm font-medium hover:bg-slate-100 aria-disabled:opacity-55'

interface NotificationItemProps {
  notification: Notification
  /** Called after a click on the notification has marked it as read. */
  onClick?: () => void
  showActions?: boolean
  /** Called after the button has marked the notification as read. */
  onMarked?: () => void
  /** Called after the server has deleted the notification. The parent component removes the row. */
  onDeleted?: () => void
}

/** The labels are Vietnamese in every interface language. */
export function NotificationItem({
  notification: { id, type, title, message, isRead, createdAt, sender },
  onClick,
  showActions = false,
  onMarked,
  onDeleted,
}: NotificationItemProps) {
  const notifications = useNotifications()
  const now = useNow()
  const [wasMarkedHere, setMarkedHere] = useState(false)
  const link = useRef<HTMLAnchorElement>(null)
  const markButton = useRef<HTMLButtonElement>(null)

  const markAsRead = async (onSuccess?: () => void) => {
    try {
      await notifications.markAsRead(id)
      setMarkedHere(true)
      onSuccess?.()
    } catch (failure) {
      console.error('Error marking notification as read:', failure)
    }
  }
  const [mark, isMarking] = useAction(() =>
    markAsRead(() => {
      const isButtonFocused = document.activeElement === markButton.current
      if (isButtonFocused) link.current!.focus() // the button disappears
      onMarked?.()
    }),
  )
  const [remove, isRemoving] = useAction(async () => {
    try {
      await notifications.deleteNotification(id)
      onDeleted?.()
    } catch (failure) {
      console.error('Error deleting notification:', failure)
    }
  })

  const isUnread = !isRead && !wasMarkedHere
  return (
    <article lang="vi" className={isUnread ? 'bg-orange-50' : ''}>
      <Link
        ref={link}
        to={addressOf('notification', { id })}
        onClick={() => void markAsRead(onClick)}
        className="flex gap-3 p-4 hover:bg-slate-100"
      >
        <NotificationIcon type={type} />
        <span className="min-w-0 grow">
          <span className="flex flex-wrap items-baseline justify-between gap-x-3 wrap-anywhere">
            <span
              className={`min-w-24 grow basis-0 ${isUnread ? 'font-semibold text-slate-900' : 'text-slate-700'}`}
            >
              {title}
            </span>
            <span className="shrink-0 text-xs text-slate-600">
              {createAgeFormatter(now)(createdAt)}
            </span>
          </span>
          <span className="line-clamp-2 text-sm text-slate-700">{message}</span>
          <span className="text-xs text-slate-600">Từ: {sender?.name || 'Hệ thống'}</span>
        </span>
      </Link>
      {showActions && (
        <div className="-mt-2 flex justify-end gap-2 px-4 pb-2">
          {isUnread && (
            <button
              ref={markButton}
              type="button"
              aria-disabled={isMarking}
              onClick={mark}
              className={`${actionClass} text-link`}
            >
              Đánh dấu đã đọc
            </button>
          )}
          <button
            type="button"
            aria-disabled={isRemoving}
            onClick={remove}
            className={`${actionClass} text-red-700`}
          >
            Xóa
          </button>
        </div>
      )}
    </article>
  )
}
