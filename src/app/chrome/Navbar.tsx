import { useTranslation } from '@/i18n'
import { Link, NavLink } from 'react-router'
import { addresses } from '@/addresses'
import type { User } from '@/records/user'
import { useAuth } from '@/session/AuthProvider'
import { buttonClass } from '@/ui/Button'
import { useStatusBarMargin } from '@/ui/topBar'
import { navigationBar } from '@/session/page'
import { LanguagePicker } from './LanguagePicker'

const LearnerButtons = navigationBar(() => import('./LearnerButtons'))

const Logo = () => (
  <Link
    to={addresses.home}
    // Texts without room beside the picture wrap into a second line, which is hidden.
    className="flex h-9 max-w-max shrink-0 grow basis-9 flex-wrap items-center gap-2 overflow-hidden rounded-sm max-[240px]:hidden"
  >
    <img
      src="/images/icon-192.webp"
      alt="Ovelta"
      width="36"
      height="36"
      className="size-9 rounded-lg"
    />
    <span className="text-lg leading-9 font-bold max-[22rem]:hidden">Ovelta</span>
    <span className="hidden rounded-full bg-orange-100 px-2 py-0.5 text-xs font-semibold text-link sm:inline">
      Zaravav
    </span>
  </Link>
)

function SectionLinks({ user }: { user: User }) {
  const { t } = useTranslation()
  const links = [
    ...(user.course_active ? [[addresses.lessons, t('navbar:lessons')] as const] : []),
    [addresses.review, t('navbar:review')],
    [addresses.courses, t('navbar:courses')],
    [addresses.leaderboard, t('bottomNavigation:achievements')],
    [addresses.utilities, t('navbar:utilities')],
    [addresses.stats, t('navbar:stats')],
  ] as const
  return (
    <nav className="ml-4 hidden gap-1 lg:flex">
      {links.map(([address, label]) => (
        <NavLink
          key={address}
          to={address}
          className="rounded-lg p-2 text-sm font-medium whitespace-nowrap hover:bg-slate-100 aria-[current=page]:bg-orange-50 aria-[current=page]:text-link xl:px-3"
        >
          {label}
        </NavLink>
      ))}
    </nav>
  )
}

export function Navbar() {
  const { t } = useTranslation()
  const { user, loading } = useAuth()
  const statusBarMargin = useStatusBarMargin()
  return (
    // The background also covers the safe areas, which `body` leaves free at both sides.
    <header className="sticky top-0 z-40 -mr-[env(safe-area-inset-right)] -ml-[env(safe-area-inset-left)] border-b border-line bg-white pr-[env(safe-area-inset-right)] pl-[env(safe-area-inset-left)]">
      <div
        className={`mx-auto flex h-16 max-w-frame items-center gap-1 px-3 max-[240px]:px-1 sm:px-4 ${statusBarMargin}`}
      >
        <Logo />
        {user && <SectionLinks user={user} />}
        <div className="ml-auto flex min-w-0 items-center gap-0.5 sm:gap-1">
          {user && <LearnerButtons LanguagePicker={LanguagePicker} />}
          {!user && !loading && (
            <>
              <LanguagePicker />
              <Link
                to={addresses.login}
                className={buttonClass('primary', 'shrink-0 text-[min(1rem,6vw)]')}
              >
                {t('common:login')}
              </Link>
            </>
          )}
        </div>
      </div>
    </header>
  )
}
