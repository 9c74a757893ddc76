import type { ReactNode } from 'react'
import { useAuth } from '@/session/AuthProvider'

interface AdminOnlyProps {
  heading?: string
  text?: string
  children: ReactNode
}

/** The check that some pages repeat behind the guard: anyone else sees a refusal, and nothing loads. */
export function AdminOnly({
  heading = 'Unauthorized Access',
  text = "You don't have permission to view this page",
  children,
}: AdminOnlyProps) {
  const { user } = useAuth()
  if (user?.role === 'admin') return children
  return (
    <div className="py-12 text-center">
      <h1 className="text-xl font-semibold">{heading}</h1>
      <p>{text}</p>
    </div>
  )
}
