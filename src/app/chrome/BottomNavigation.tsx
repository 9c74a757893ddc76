import {
  BookOpen,
  Gamepad2,
  GraduationCap,
  LayoutGrid,
  LibraryBig,
  type LucideIcon,
  RotateCcw,
  Trophy,
  Wrench,
} from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Link, useLocation } from 'react-router'
import { addresses } from '@/addresses'
import { useDismiss } from '@/ui/dismiss'

const tabs = [
  // Always present, unlike the link in the top bar, which needs an active course.
  { to: addresses.lessons, icon: BookOpen, label: 'bottomNavigation:lessons' },
  { to: addresses.review, icon: RotateCcw, label: 'bottomNavigation:review' },
  { to: addresses.courses, icon: GraduationCap, label: 'bottomNavigation:courses' },
  { to: addresses.leaderboard, icon: Trophy, label: 'bottomNavigation:achievements' },
]

const utilities = [
  { to: addresses.minigames, icon: Gamepad2, label: 'bottomNavigation:minigames' },
  { to: addresses.stories, icon: LibraryBig, label: 'bottomNavigation:stories' },
  { to: addresses.utilities, icon: LayoutGrid, label: 'common:viewAll' },
]

// The labels grow with the browser's font size, but only as long as all tabs fit side by side on a phone.
const tabClass = (isActive: boolean) =>
  `flex min-h-16 w-full flex-col items-center justify-center gap-1 py-1 text-[min(0.6875rem,4.2vw)] font-medium sm:text-xs ${isActive ? 'text-brand-strong' : 'text-slate-600'}`

const TabContent = ({
  icon: Icon,
  label,
  isActive,
}: {
  icon: LucideIcon
  label: string
  isActive: boolean
}) => (
  <>
    <Icon aria-hidden className={`size-5 transition-transform ${isActive ? 'scale-120' : ''}`} />
    <span className="px-0.5 text-center">{label}</span>
    <span aria-hidden className={`size-1 rounded-full ${isActive ? 'bg-brand-strong' : ''}`} />
  </>
)

function UtilitiesTab({ pathname }: { pathname: string }) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const close = () => setIsOpen(false)
  const dismissHandlers = useDismiss(isOpen, close)
  const isActive = isOpen || pathname === addresses.utilities
  return (
    <li className="grow" {...dismissHandlers}>
      <button
        type="button"
        aria-expanded={isOpen}
        className={tabClass(isActive)}
        onClick={() => setIsOpen(!isOpen)}
      >
        <TabContent icon={Wrench} label={t('bottomNavigation:utilities')} isActive={isActive} />
      </button>
      {isOpen && (
        <ul className="animate-rise absolute right-2 bottom-full mb-2 w-60 rounded-2xl border border-line bg-white p-2 shadow-lg">
          {utilities.map(({ to, icon: Icon, label }) => (
            <li key={to}>
              <Link
                to={to}
                onClick={close}
                className="flex min-h-12 items-center gap-3 rounded-xl px-3 hover:bg-slate-100"
              >
                <Icon aria-hidden className="size-5 text-brand-strong" /> {t(label)}
              </Link>
            </li>
          ))}
        </ul>
      )}
    </li>
  )
}

/** The navigation for signed-in learners on narrow screens. */
export default function BottomNavigation() {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  return (
    <nav className="fixed inset-x-0 bottom-0 z-40 border-t border-line bg-white pb-[env(safe-area-inset-bottom)] lg:hidden">
      <ul className="relative mx-auto flex max-w-xl">
        {tabs.map(({ to, icon, label }) => (
          <li key={to} className="grow">
            <Link
              to={to}
              aria-current={pathname === to ? 'page' : undefined}
              className={tabClass(pathname === to)}
            >
              <TabContent icon={icon} label={t(label)} isActive={pathname === to} />
            </Link>
          </li>
        ))}
        <UtilitiesTab pathname={pathname} />
      </ul>
    </nav>
  )
}
