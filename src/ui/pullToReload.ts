import { useLayoutEffect } from 'react'

let blockCount = 0

/** Keeps phones from reloading the page when the user pulls it down, while `isBlocked` is set. */
export function useNoPullToReload(isBlocked = true) {
  useLayoutEffect(() => {
    if (!isBlocked) return undefined
    const countBlock = (change: 1 | -1) => {
      blockCount += change
      // Some browsers take the overscroll behaviour from `html`, others from `body`.
      for (const { classList } of [document.documentElement, document.body])
        classList.toggle('overscroll-y-contain', blockCount > 0)
    }
    countBlock(1)
    return () => countBlock(-1)
  }, [isBlocked])
}
