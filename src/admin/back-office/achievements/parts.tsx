/*
 * Draws the two achievement details that need fallbacks: the picture and the reward badges.
 */
import { Award, Coins, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/admin/kit/parts'

/** Shows an achievement's picture, or a default icon if it has none. */
export function AchievementIcon({ icon, alt = '' }: { icon?: string; alt?: string }) {
  const [isPictureBroken, setPictureBroken] = useState(false)
  const shape = 'size-10 shrink-0 rounded-full'
  if (!icon) {
    return (
      <span className={`${shape} inline-flex items-center justify-center bg-yellow-100`}>
        <Award aria-hidden className="size-5 text-yellow-800" />
      </span>
    )
  }
  // An address that fails to load leaves nothing in its place; the default icon is just for a
  // missing or empty address.
  if (isPictureBroken) return null
  return (
    <img
      src={icon}
      alt={alt}
      onError={() => setPictureBroken(true)}
      className={`${shape} object-cover`}
    />
  )
}

/**
 * Missing amounts count as 0. The "> 0" tests matter, since React would print a bare 0: 0 XP and 7
 * coins give the single badge "7 coins".
 */
export const Rewards = ({ xp = 0, coins = 0 }: { xp?: number; coins?: number }) => (
  <span className="flex flex-wrap gap-1.5">
    {xp > 0 && (
      <Badge tone="blue">
        <Sparkles aria-hidden className="size-3.5" /> {xp} XP
      </Badge>
    )}
    {coins > 0 && (
      <Badge tone="yellow">
        <Coins aria-hidden className="size-3.5" /> {coins} coins
      </Badge>
    )}
  </span>
)
