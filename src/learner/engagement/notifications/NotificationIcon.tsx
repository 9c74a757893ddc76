import { Bell, BookOpen, Clock, Gift, type LucideIcon, Settings, Trophy } from 'lucide-react'

const typeIcons: Record<string, [icon: LucideIcon, colours: string]> = {
  course: [BookOpen, 'bg-blue-100 text-blue-800'],
  reminder: [Clock, 'bg-yellow-100 text-yellow-800'],
  achievement: [Trophy, 'bg-green-100 text-green-800'],
  promotion: [Gift, 'bg-purple-100 text-purple-800'],
  system: [Settings, 'bg-slate-200 text-slate-700'],
}

/** `className` sets the size of the icon. */
export function NotificationIcon({
  type,
  className = 'size-10',
}: {
  type: string
  className?: string
}) {
  const [Icon, colorClass] = typeIcons[type] ?? [Bell, 'bg-blue-100 text-blue-800']
  return (
    <span
      className={`flex shrink-0 items-center justify-center rounded-full ${colorClass} ${className}`}
    >
      <Icon aria-hidden className="size-1/2" />
    </span>
  )
}
