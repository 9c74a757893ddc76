import { Bell, CalendarCheck, ListChecks } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { useChecklist } from '@/session/ChecklistProvider'
import { useNotifications } from '@/session/NotificationProvider'
import { useAction } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { UserMenu, type UserMenuProps } from './UserMenu'

/** A small badge on the corner of a button. */
const Badge = ({ className, children }: { className: string; children?: ReactNode }) => (
  <span
    className={`pointer-events-none absolute top-0 right-0 rounded-full text-center text-xs font-semibold text-white ${className}`}
  >
    {children}
  </span>
)
const numberClass = 'min-w-4.5 px-1 leading-4.5'

function NotificationBell() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { getUnreadCount, markAllAsRead } = useNotifications()
  const count = getUnreadCount()

  const [openNotifications] = useAction(async () => {
    const { href } = window.location
    await markAllAsRead()
    // Don't navigate if the learner has opened another page during the request.
    if (window.location.href === href) void navigate(addresses.notifications)
  })
  return (
    <span className="relative">
      <IconButton
        icon={Bell}
        label={t('navbar:notifications')}
        iconClass={count > 0 ? 'size-5 animate-bounce' : 'size-5'}
        onClick={openNotifications}
      />
      {count > 0 && <Badge className={`bg-red-700 ${numberClass}`}>{count}</Badge>}
    </span>
  )
}

function CheckinButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { hasChecklists } = useChecklist()
  return (
    <IconButton
      icon={CalendarCheck}
      label={t('navbar:checklistDaily')}
      iconClass={`size-5 ${hasChecklists() ? 'text-green-700' : 'text-yellow-600'}`}
      onClick={() => void navigate(addresses.checkin)}
    />
  )
}

function ChecklistButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { hasChecklists, getTodayPendingCount } = useChecklist()
  const pending = getTodayPendingCount()

  const [colour, badge] = !hasChecklists()
    ? ['text-orange-600', <Badge key="none" className="m-1 size-2.5 animate-pulse bg-red-600" />]
    : pending > 0
      ? [
          'text-blue-700',
          <Badge key="some" className={`bg-blue-700 ${numberClass}`}>
            {pending}
          </Badge>,
        ]
      : [
          'text-green-700',
          <Badge key="done" className={`bg-green-700 ${numberClass}`}>
            ✓
          </Badge>,
        ]
  return (
    <span className="relative">
      <IconButton
        icon={ListChecks}
        label={t('navbar:checklistDaily')}
        iconClass={`size-5 ${colour}`}
        onClick={() => void navigate(addresses.checklist)}
      />
      {badge}
    </span>
  )
}

/** The buttons in the top bar for signed-in learners. */
export default function LearnerButtons(menu: UserMenuProps) {
  return (
    <>
      <NotificationBell />
      <CheckinButton />
      <ChecklistButton />
      <UserMenu {...menu} />
    </>
  )
}
