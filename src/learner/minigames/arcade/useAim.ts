import { type PointerEvent, useRef } from 'react'

/** A finger that strays no further than this is held still. */
const stillness = 10

interface Press {
  x: number
  y: number
  hasMoved: boolean
}

/**
 * The mouse aims as it moves and shoots with each press. A finger does one or the other: it aims when it moves,
 * and shoots when it is lifted where it was put down, also while another finger aims. Clicks wouldn't do: the
 * browser makes none of a second finger, nor right after a swift one.
 */
export function useAim(
  onAim: (x: number, y: number) => void,
  onShoot: (x: number, y: number) => void,
) {
  const presses = useRef(new Map<number, Press>()).current
  return {
    onPointerDown({ pointerId, button, clientX: x, clientY: y }: PointerEvent) {
      if (button === 0) presses.set(pointerId, { x, y, hasMoved: false })
    },
    onPointerMove({ pointerId, pointerType, clientX, clientY }: PointerEvent) {
      const press = presses.get(pointerId)
      if (press && Math.hypot(clientX - press.x, clientY - press.y) > stillness) {
        press.hasMoved = true
      }
      if (pointerType !== 'touch' || press?.hasMoved) onAim(clientX, clientY)
    },
    onPointerUp({ pointerId, pointerType, clientX, clientY }: PointerEvent) {
      const press = presses.get(pointerId)
      presses.delete(pointerId)
      if (press && (pointerType !== 'touch' || !press.hasMoved)) onShoot(clientX, clientY)
    },
    onPointerCancel: ({ pointerId }: PointerEvent) => void presses.delete(pointerId),
  }
}
