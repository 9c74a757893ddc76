import type { ReactNode } from 'react'
import { useAuth } from '@/session/AuthProvider'

interface AdminOnlyProps {
  heading?: string
  text?: string
  children: ReactNode
}

/**
 * Shows its content only to administrators. Some older pages use this component, although the
 * routes already check the role. New pages don't need it.
 */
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
