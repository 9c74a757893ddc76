import { useRef } from 'react'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useLoaded } from '@/ui/useLoaded'
import type { Answer, Asked } from './service'

const refusal = new Error('The answer is no success')

/**
 * What a page shows. It stays in sight while it loads anew, and when that fails. Learners change their lists on
 * other devices, too, so the newest state is asked for whenever the page comes back into sight.
 */
export function useShown<T>(
  ask: (asked: Asked) => Promise<Answer<T>>,
  onFailure: (isShown: boolean) => void,
) {
  const isShown = useRef(false)
  const load = async () => {
    const { success, data } = await ask({ requireFresh: isShown.current })
    if (!success) throw refusal
    isShown.current = true
    return data
  }
  const shown = useLoaded(null, load, (failure) => {
    if (failure !== refusal) onFailure(isShown.current)
  })
  useOnAppReturn(shown.refresh)
  return {
    ...shown,
    /** Gives what the server has now. */
    ask: load,
    /** The same, and shows it. */
    async look() {
      const data = await load()
      shown.setData(data)
      return data
    },
  }
}
