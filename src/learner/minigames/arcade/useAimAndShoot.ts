import { type MouseEvent, type PointerEvent, type TouchEvent, useRef } from 'react'

/** In pixels. A finger that moves farther aims instead of shooting. */
const maxTapMovement = 10

interface Finger {
  x: number
  y: number
  hasMoved: boolean
}

/**
 * Returns event handlers to aim and shoot. The mouse aims when it moves and shoots on click. A finger aims when it is
 * dragged and shoots when it taps. Taps use touch events, because browsers send no click for a second finger.
 */
export function useAimAndShoot(
  onAim: (x: number, y: number) => void,
  onShoot: (x: number, y: number) => void,
) {
  const fingers = useRef(new Map<number, Finger>()).current
  return {
    'data-fast-presses': 'all',
    onPointerMove({ pointerType, clientX, clientY }: PointerEvent) {
      if (pointerType !== 'touch') onAim(clientX, clientY)
    },
    onClick: ({ clientX, clientY }: MouseEvent) => onShoot(clientX, clientY),
    onTouchStart({ changedTouches }: TouchEvent) {
      for (const { identifier, clientX: x, clientY: y } of Array.from(changedTouches)) {
        fingers.set(identifier, { x, y, hasMoved: false })
      }
    },
    onTouchMove({ changedTouches }: TouchEvent) {
      for (const { identifier, clientX, clientY } of Array.from(changedTouches)) {
        const finger = fingers.get(identifier)
        if (!finger) continue
        finger.hasMoved ||= Math.hypot(clientX - finger.x, clientY - finger.y) > maxTapMovement
        if (finger.hasMoved) onAim(clientX, clientY)
      }
    },
    onTouchEnd(event: TouchEvent) {
      // Prevent the click that follows a touch: after the last shot, it would press a button of the next screen.
      event.preventDefault()
      for (const { identifier, clientX, clientY } of Array.from(event.changedTouches)) {
        if (fingers.get(identifier)?.hasMoved === false) onShoot(clientX, clientY)
        fingers.delete(identifier)
      }
    },
    onTouchCancel({ changedTouches }: TouchEvent) {
      for (const { identifier } of Array.from(changedTouches)) fingers.delete(identifier)
    },
  }
}
