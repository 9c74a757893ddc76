import type { ReactNode } from 'react'
import { Link } from 'react-router'

/** The card that the sign-in and recovery pages share. */
export const AccountCard = ({ heading, children }: { heading: string; children: ReactNode }) => (
  <section className="mx-auto my-4 w-full max-w-md space-y-5 rounded-2xl bg-white p-5 shadow-sm sm:my-10 sm:p-8">
    <h1 className="text-center text-2xl font-bold">{heading}</h1>
    {children}
  </section>
)

export const AccountLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link to={to} className="inline-block py-1 font-medium text-link hover:underline">
    {children}
  </Link>
)
