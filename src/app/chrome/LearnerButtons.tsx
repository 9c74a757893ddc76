import { Bell, CalendarCheck, ListChecks } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { useChecklist } from '@/session/ChecklistProvider'
import { useNotifications } from '@/session/NotificationProvider'
import { useAction } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { useNavigateIfOpen } from '@/ui/navigation'
import { UserMenu, type UserMenuProps } from './UserMenu'

/** A small badge on the corner of a button. */
const Badge = ({ className, children }: { className: string; children?: ReactNode }) => (
  <span
    className={`pointer-events-none absolute top-0 right-0 rounded-full text-center text-xs font-semibold text-white ${className}`}
  >
    {children}
  </span>
)
const textBadgeClass = 'min-w-4.5 px-1 leading-4.5'

function NotificationBell() {
  const { t } = useTranslation()
  const navigateIfOpen = useNavigateIfOpen()
  const { getUnreadCount, markAllAsRead } = useNotifications()
  const count = getUnreadCount()

  const [openNotifications] = useAction(async () => {
    await markAllAsRead()
    navigateIfOpen(addresses.notifications)
  })
  return (
    <span className="relative">
      <IconButton
        icon={Bell}
        label={t('navbar:notifications')}
        iconClass={count > 0 ? 'size-5 animate-bounce' : 'size-5'}
        onClick={openNotifications}
      />
      {count > 0 && <Badge className={`bg-red-700 ${textBadgeClass}`}>{count}</Badge>}
    </span>
  )
}

/** The icon's colour shows whether there is a checklist for today, not whether the learner has checked in. */
function CheckinButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const hasChecklistForToday = useChecklist().hasChecklists()
  return (
    <IconButton
      icon={CalendarCheck}
      label={t('navbar:checklistDaily')}
      iconClass={`size-5 ${hasChecklistForToday ? 'text-green-700' : 'text-yellow-600'}`}
      onClick={() => void navigate(addresses.checkin)}
    />
  )
}

const checklistClasses = {
  missing: { icon: 'text-orange-600', badge: 'm-1 size-2.5 animate-pulse bg-red-600' },
  pending: { icon: 'text-blue-700', badge: `bg-blue-700 ${textBadgeClass}` },
  done: { icon: 'text-green-700', badge: `bg-green-700 ${textBadgeClass}` },
}

function getChecklistState(hasChecklist: boolean, pendingCount: number) {
  if (!hasChecklist) return 'missing'
  return pendingCount > 0 ? 'pending' : 'done'
}

function ChecklistButton() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { hasChecklists, getTodayPendingCount } = useChecklist()
  const pendingCount = getTodayPendingCount()
  const state = getChecklistState(hasChecklists(), pendingCount)
  const badgeText = { missing: undefined, pending: pendingCount, done: '✓' }[state]
  return (
    <span className="relative">
      <IconButton
        icon={ListChecks}
        label={t('navbar:checklistDaily')}
        iconClass={`size-5 ${checklistClasses[state].icon}`}
        onClick={() => void navigate(addresses.checklist)}
      />
      <Badge className={checklistClasses[state].badge}>{badgeText}</Badge>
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
