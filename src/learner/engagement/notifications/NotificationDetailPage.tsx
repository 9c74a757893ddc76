/*
 * Shows one notification in full and lets its owner delete it. The id in the address decides what
 * is shown: normally the provider looks it up, but a notification passed in the navigation state
 * is used directly if its id matches. That same check decides whether the delete button appears.
 * Loading, failure and a missing notification each return early, so the article is only rendered
 * with data.
 */
import { ArrowLeft, BellOff, CircleAlert, LoaderCircle, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Link, useLocation, useParams } from 'react-router'
import { addresses } from '@/addresses'
import { dateLanguage } from '@/i18n'
import { useNotifications } from '@/session/NotificationProvider'
import type { Notification } from '@/session/notifications'
import { PageHeader } from '@/ui/PageHeader'
import { useAction } from '@/ui/action'
import { Button, buttonClass } from '@/ui/Button'
import { useNavigateIfOpen } from '@/ui/navigation'
import { useLoaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { createTimeFormatter } from '@/ui/times'
import { NotificationIcon } from './NotificationIcon'

/**
 * Asks for the language inside the callback, so that the format isn't fixed to the language in use
 * when the module was loaded.
 */
const formatDateTime = createTimeFormatter(
  (time) =>
    time.toLocaleString(dateLanguage(), {
      year: 'numeric',
      month: 'long',
      day: 'numeric',
      hour: '2-digit',
      minute: '2-digit',
    }),
  '',
)

/** Shown in place of the notification, with a link back to the list. */
function NoNotification({ icon, title, text }: { icon: ReactNode; title: string; text: string }) {
  const { t } = useTranslation()
  return (
    <EmptyState icon={icon} title={title}>
      <p>{text}</p>
      <Link to={addresses.notifications} className={buttonClass('quiet')}>
        <ArrowLeft aria-hidden className="size-5" />
        {t('notifications:backToList')}
      </Link>
    </EmptyState>
  )
}

export default function NotificationDetailPage() {
  const { t, i18n } = useTranslation()
  const navigateIfOpen = useNavigateIfOpen()
  // Address parameters are strings, and the strict comparison below needs a number. Text that
  // isn't numeric gives NaN, which equals no id and therefore goes through the normal lookup.
  const id = Number.parseInt(useParams().id!, 10)
  // Administrators open notifications of other users, which the admin page passes in the navigation state.
  const passedNotification = (useLocation().state as { notification?: Notification } | null)
    ?.notification
  // True without navigation state, and also when the state holds a different notification: with id
  // 2 in the address and a passed id of 5, the page looks up 2 itself.
  const isOwn = passedNotification?.id !== id
  const { getNotificationById, deleteNotification } = useNotifications()

  // The language is part of the query, so switching it loads the notification again.
  const {
    data: notification,
    loading,
    failure,
  } = useLoaded({ id, language: i18n.language }, async () => {
    try {
      return isOwn ? await getNotificationById(id) : passedNotification
    } catch (error) {
      console.error('Error fetching notification:', error)
      // Thrown again after logging, so that `useLoaded` reports a failure. Swallowing it would
      // make the page say that the notification doesn't exist.
      throw error
    }
  })
  // Leaves for the list only once the deletion has succeeded. If it fails, the catch keeps the
  // learner on the page, where the button can be used again.
  const [remove, isRemoving] = useAction(async () => {
    try {
      await deleteNotification(id)
      navigateIfOpen(addresses.notifications)
    } catch (error) {
      console.error('Error deleting notification:', error)
    }
  })

  if (loading) return <Loading label={t('notifications:loading')} />
  // Has to come before the check for a missing notification, because a failed first load has no
  // data either and would be shown as "not found".
  if (failure) {
    return (
      <NoNotification
        icon={<CircleAlert aria-hidden className="size-12 text-red-700" />}
        title={t('notifications:error')}
        text={t('notifications:unableToLoad')}
      />
    )
  }
  // The request succeeded, but there is no notification with this id.
  if (!notification) {
    return (
      <NoNotification
        icon={<BellOff aria-hidden className="size-12 text-slate-400" />}
        title={t('notifications:notificationNotFound')}
        text={t('notifications:notificationNotFoundDesc')}
      />
    )
  }
  const { type, title, message, createdAt, sender } = notification
  // The message keeps its line breaks through `whitespace-pre-line`. A sender with a missing or
  // empty name is shown as the system, and without a sender the line is left out. The delete
  // button is disabled during the request, which prevents a second deletion.
  return (
    <div className="max-w-3xl">
      <PageHeader
        title={t('notifications:details')}
        back={{ to: addresses.notifications, label: t('notifications:backToList') }}
        className="mb-4"
      />
      <article className="rounded-2xl bg-white p-5 shadow-sm">
        <header className="flex items-center gap-4 border-b border-line pb-4">
          <NotificationIcon type={type} className="size-14" />
          <div className="min-w-0 wrap-anywhere">
            <h2 className="text-lg font-semibold">{title}</h2>
            <time dateTime={createdAt ?? undefined} className="text-sm text-slate-600">
              {formatDateTime(createdAt)}
            </time>
          </div>
        </header>
        <p className="py-5 wrap-anywhere whitespace-pre-line">{message}</p>
        {sender && (
          <p className="text-sm text-slate-600">
            {t('notifications:sentBy')} <b>{sender.name || t('notifications:system')}</b>
          </p>
        )}
        <footer className="mt-5 flex flex-wrap justify-between gap-3">
          <Link to={addresses.notifications} className={buttonClass('secondary')}>
            {t('notifications:back')}
          </Link>
          {isOwn && (
            <Button look="danger" disabled={isRemoving} onClick={remove}>
              {isRemoving ? (
                <LoaderCircle aria-hidden className="size-5 animate-spin" />
              ) : (
                <Trash2 aria-hidden className="size-5" />
              )}
              {t('notifications:delete')}
            </Button>
          )}
        </footer>
      </article>
    </div>
  )
}
