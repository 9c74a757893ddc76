import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'

const leaveDuration = 250
const totalDuration = 750

interface Options {
  /** The card begins to leave. */
  onLeave?: () => void
  /** The card is turned over. */
  onTurn?: () => void
}

export interface Cards {
  /** The card in sight, from 0. */
  index: number
  isTurned: boolean
  /** One card makes way for another; nothing else moves meanwhile. */
  isMoving: boolean
  /** How the card in sight moves; to the left when a later one comes. */
  motion?: 'leaving' | 'arriving'
  isForward: boolean
  turn: () => void
  moveTo: (index: number) => void
}

const initialState = { index: 0, isTurned: false, isForward: true, motion: undefined }

/** Cards one after another, each shown from its front. `TurningCard` draws them. */
export function useCards({ onLeave, onTurn }: Options = {}): Cards {
  const [state, setState] = useState<Pick<Cards, keyof typeof initialState>>(initialState)
  const isMoving = useRef(false)
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  useEffect(() => () => timers.current.forEach(clearTimeout), [])

  const moveTo = useStableCallback((index: number) => {
    if (isMoving.current) return
    isMoving.current = true
    setState((old) => ({ ...old, motion: 'leaving', isForward: index >= old.index }))
    onLeave?.()
    timers.current = [
      setTimeout(
        () => setState((old) => ({ ...old, index, isTurned: false, motion: 'arriving' })),
        leaveDuration,
      ),
      setTimeout(() => {
        isMoving.current = false
        setState((old) => ({ ...old, motion: undefined }))
      }, totalDuration),
    ]
  })
  const turn = useStableCallback(() => {
    setState((old) => ({ ...old, isTurned: !old.isTurned }))
    onTurn?.()
  })
  return { ...state, isMoving: state.motion !== undefined, moveTo, turn }
}
