import { type RefObject, useEffect } from 'react'

/** Puts the learner into the answer field whenever another sentence has become current. */
export function useAnswerFocus(field: RefObject<HTMLElement | null>, visit: number) {
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), 100)
    return () => clearTimeout(timer)
  }, [field, visit])
}
