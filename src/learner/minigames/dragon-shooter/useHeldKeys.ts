import { useEffect } from 'react'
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

/** Steers while keys are held and shoots with the space bar, at the keyboard's own pace. */
export function useHeldKeys(
  isPlaying: boolean,
  onSteer: (held: ReadonlySet<Direction>) => void,
  onShoot: () => void,
) {
  const steer = useStableCallback(onSteer)
  const shoot = useStableCallback(onShoot)
  useEffect(() => {
    if (!isPlaying) return undefined
    const held = new Set<string>()
    const tell = () => steer(new Set([...held].map((key) => directions[key]!)))
    const press = (event: KeyboardEvent) => {
      const key = event.key.toLowerCase()
      if (key === ' ' || key === 'spacebar') {
        event.preventDefault()
        shoot()
      } else if (directions[key]) {
        event.preventDefault()
        held.add(key)
        tell()
      }
    }
    const release = ({ key }: KeyboardEvent) => {
      if (held.delete(key.toLowerCase())) tell()
    }
    // Nobody tells of a key that is released in another window.
    const releaseAll = () => {
      held.clear()
      tell()
    }
    window.addEventListener('keydown', press)
    window.addEventListener('keyup', release)
    window.addEventListener('blur', releaseAll)
    return () => {
      window.removeEventListener('keydown', press)
      window.removeEventListener('keyup', release)
      window.removeEventListener('blur', releaseAll)
    }
  }, [isPlaying, steer, shoot])
}
