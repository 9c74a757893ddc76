import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'

const leaveDuration = 250
const totalDuration = 750

interface Options {
  /** Called when the visible card starts to leave. */
  onLeave?: () => void
  onTurn?: () => void
}

export interface CardState {
  /** Index of the visible card. */
  index: number
  isTurned: boolean
  /** True during the animation from one card to the next. Calls of `moveTo` are ignored then. */
  isMoving: boolean
  /** The current animation, whose direction depends on `isForward`. */
  motion?: 'leaving' | 'arriving'
  isForward: boolean
  turn: () => void
  moveTo: (index: number) => void
}

type CardPosition = Pick<CardState, 'index' | 'isTurned' | 'isForward' | 'motion'>

const initialPosition: CardPosition = { index: 0, isTurned: false, isForward: true }

/** Stores which card `TurningCard` shows and whether the card is turned. Every new card shows its front first. */
export function useCardState({ onLeave, onTurn }: Options = {}): CardState {
  const [state, setState] = useState(initialPosition)
  const moveLock = useRef(false)
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  useEffect(() => () => timers.current.forEach(clearTimeout), [])

  const moveTo = useStableCallback((index: number) => {
    if (moveLock.current) return
    moveLock.current = true
    setState((old) => ({ ...old, motion: 'leaving', isForward: index >= old.index }))
    onLeave?.()
    timers.current = [
      setTimeout(
        () => setState((old) => ({ ...old, index, isTurned: false, motion: 'arriving' })),
        leaveDuration,
      ),
      setTimeout(() => {
        moveLock.current = false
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
