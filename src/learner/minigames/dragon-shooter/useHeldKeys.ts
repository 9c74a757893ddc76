import { useEffect } from 'react'
import { isDialogOpen } from '@/ui/navigation'
import { useStableCallback } from '@/ui/action'
import type { Direction } from './rules'

const directions: Record<string, Direction> = {
  arrowleft: 'left',
  a: 'left',
  arrowright: 'right',
  d: 'right',
  arrowup: 'up',
  w: 'up',
  arrowdown: 'down',
  s: 'down',
}

/** Reports the held direction keys. The space bar shoots, repeatedly while it is held. */
export function useHeldKeys(
  isPlaying: boolean,
  onSteer: (heldDirections: ReadonlySet<Direction>) => void,
  onShoot: () => void,
) {
  const steer = useStableCallback(onSteer)
  const shoot = useStableCallback(onShoot)
  useEffect(() => {
    if (!isPlaying) return undefined
    const heldKeys = new Set<string>()
    const reportDirections = () => steer(new Set([...heldKeys].map((key) => directions[key]!)))
    const handleKeyDown = (event: KeyboardEvent) => {
      if (isDialogOpen()) return
      const key = event.key.toLowerCase()
      if (key === ' ' || key === 'spacebar') {
        event.preventDefault()
        shoot()
      } else if (directions[key]) {
        event.preventDefault()
        heldKeys.add(key)
        reportDirections()
      }
    }
    const handleKeyUp = ({ key }: KeyboardEvent) => {
      if (heldKeys.delete(key.toLowerCase())) reportDirections()
    }
    // The browser sends no `keyup` event when a key is released in another window.
    const releaseAllKeys = () => {
      heldKeys.clear()
      reportDirections()
    }
    window.addEventListener('keydown', handleKeyDown)
    window.addEventListener('keyup', handleKeyUp)
    window.addEventListener('blur', releaseAllKeys)
    return () => {
      window.removeEventListener('keydown', handleKeyDown)
      window.removeEventListener('keyup', handleKeyUp)
      window.removeEventListener('blur', releaseAllKeys)
    }
  }, [isPlaying, steer, shoot])
}
