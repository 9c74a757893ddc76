/*
 * Frames the account pages with a buffalo and its greeting next to a white section, which holds
 * the page's heading and whatever the page passes as children. On large screens the two form the
 * halves of one card. The frame keeps no state, so messages, forms and links stay with the page
 * that renders it.
 */
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { Buffalo } from '@/ui/Buffalo'

/** Layout of the pages to sign in, to register and to reset a password. */
export function AccountCard({ heading, children }: { heading: string; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="mx-auto max-w-md lg:grid lg:max-w-none lg:grid-cols-2 lg:overflow-hidden lg:rounded-3xl lg:bg-white lg:shadow-sm sideways:flex sideways:max-w-3xl sideways:items-start sideways:gap-4">
      <div className="flex items-end gap-3 px-3 lg:flex-col-reverse lg:items-center lg:justify-center lg:gap-8 lg:bg-orange-100 lg:p-10 sideways:w-56 sideways:shrink-0 sideways:flex-col-reverse sideways:items-center">
        <Buffalo className="-mb-1 w-28 lg:w-64" />
        <p className="mb-3 rounded-2xl rounded-bl-none bg-white px-4 py-2.5 text-sm font-medium text-balance shadow-sm lg:mb-0 lg:rounded-bl-2xl lg:px-6 lg:py-4 lg:text-center lg:text-lg">
          {t('auth:greeting')}
        </p>
      </div>
      <section className="w-full space-y-5 rounded-2xl bg-white p-5 shadow-sm sm:p-8 lg:rounded-none lg:px-20 lg:shadow-none low:space-y-3 low:py-4 max-lg:low:px-4">
        <h1 className="text-center text-2xl font-bold">{heading}</h1>
        {children}
      </section>
    </div>
  )
}

/**
 * Navigates within the app through the router's `Link`, without loading the page again, so it must
 * be rendered inside a router.
 */
export const AccountLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link to={to} className="inline-block py-1 font-medium text-link hover:underline">
    {children}
  </Link>
)
