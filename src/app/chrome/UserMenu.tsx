import { ChartColumn, ChevronDown, LoaderCircle, LogOut, Settings, UserRound } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { storageUrl } from '@/api/media'
import { useAuth } from '@/session/AuthProvider'
import { refreshLevel } from '@/session/gamification'
import { useSignOut } from '@/session/signOut'
import { Avatar } from '@/ui/Avatar'
import { useDismiss } from '@/ui/dismiss'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import type { LanguagePicker as Picker } from './LanguagePicker'

const rowClass =
  'flex min-h-11 w-full items-center gap-3 rounded-lg px-3 text-left hover:bg-slate-100'

export interface UserMenuProps {
  /**
   * The top bar passes this component. If this file imported it, the bundler would move it into a
   * file that all pages load.
   */
  LanguagePicker: typeof Picker
}

export function UserMenu({ LanguagePicker }: UserMenuProps) {
  const { t } = useTranslation()
  const { user } = useAuth()
  const [isOpen, setIsOpen] = useState(false)
  const close = () => setIsOpen(false)
  const dismissHandlers = useDismiss(isOpen, close)
  const [signOut, signingOut] = useSignOut()
  useOnAppReturn(refreshLevel) // the learner may have earned points on another device
  if (!user) return null

  const level = user.experience?.current_level

  const links = [
    { to: addresses.stats, icon: ChartColumn, label: t('navbar:stats') },
    { to: addresses.profile, icon: UserRound, label: t('navbar:personalProfile') },
    ...(user.role === 'admin'
      ? [{ to: addresses.admin, icon: Settings, label: t('navbar:adminDashboard') }]
      : []),
  ]
  return (
    <div className="relative min-w-0" {...dismissHandlers}>
      {/* The button lies behind the visible content. Screen readers then read the content as text,
      not as the button's name. */}
      <button
        type="button"
        aria-label={t('navbar:userAccount')}
        aria-expanded={isOpen}
        className="absolute inset-0 rounded-full hover:bg-slate-100"
        onClick={() => setIsOpen(!isOpen)}
      />
      <div className="pointer-events-none relative flex h-11 items-center gap-1.5 px-1.5">
        {Boolean(level) && (
          <span className="rounded-full bg-orange-100 px-1.5 py-0.5 text-xs font-semibold whitespace-nowrap text-link max-[18rem]:hidden">
            {t('navbar:level')}
            {level}
          </span>
        )}
        <Avatar picture={user.avatar && storageUrl(user.avatar)} name={user.name} />
        <span className="hidden max-w-[8rem] truncate text-sm font-medium sm:inline">
          {user.name}
        </span>
        <ChevronDown
          aria-hidden
          className={`size-4 transition-transform max-[24rem]:hidden ${isOpen ? 'rotate-180' : ''}`}
        />
      </div>
      {isOpen && (
        <div className="animate-rise absolute top-full right-0 mt-2 max-h-[calc(100dvh-10rem)] w-[18rem] max-w-[calc(100vw-1rem)] overflow-y-auto rounded-2xl border border-line bg-white p-2 shadow-lg">
          <div className="px-3 py-2">
            <p className="truncate font-semibold">{user.name}</p>
            <p className="truncate text-sm text-slate-600">{user.email}</p>
          </div>
          {links.map(({ to, icon: Icon, label }) => (
            <Link key={to} to={to} onClick={close} className={rowClass}>
              <Icon aria-hidden className="size-5 text-slate-600" /> {label}
            </Link>
          ))}
          <hr className="my-2 border-line" />
          <LanguagePicker className={rowClass} />
          <button
            type="button"
            aria-disabled={signingOut} // keeps the focus, unlike `disabled`
            onClick={signOut}
            className={`${rowClass} text-red-700 aria-disabled:opacity-55`}
          >
            {signingOut ? (
              <LoaderCircle aria-hidden className="size-5 animate-spin" />
            ) : (
              <LogOut aria-hidden className="size-5" />
            )}
            {t('navbar:logout')}
          </button>
        </div>
      )}
    </div>
  )
}
