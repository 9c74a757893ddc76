import { type MouseEvent, type PointerEvent, type TouchEvent, useRef } from 'react'

/** A finger that strays no further than this is held still. */
const stillness = 10

interface Finger {
  x: number
  y: number
  hasMoved: boolean
}

/**
 * The mouse aims as it moves and shoots with each click. A finger does one or the other: it aims when it moves,
 * and shoots when it is lifted where it was put down, also while another finger aims. Clicks wouldn't do for it:
 * the browser makes none of a second finger, nor right after a swift one.
 */
export function useAim(
  onAim: (x: number, y: number) => void,
  onShoot: (x: number, y: number) => void,
) {
  const fingers = useRef(new Map<number, Finger>()).current
  return {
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
        finger.hasMoved ||= Math.hypot(clientX - finger.x, clientY - finger.y) > stillness
        if (finger.hasMoved) onAim(clientX, clientY)
      }
    },
    onTouchEnd(event: TouchEvent) {
      // No click follows: after the last shot it would press a button of the next screen.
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
