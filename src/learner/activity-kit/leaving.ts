import { useEffect } from 'react'
import { useStableCallback } from '@/ui/action'

/** While `isAsking`, closing or reloading the page asks for confirmation. `onAsk` runs before the question. */
export function useLeavingQuestion(isAsking: boolean, text: string, onAsk: () => void = () => {}) {
  const ask = useStableCallback((event: BeforeUnloadEvent) => {
    onAsk()
    event.preventDefault()
    // Older browsers ask only for a text, though most show their own.
    event.returnValue = text
  })
  useEffect(() => {
    if (!isAsking) return
    window.addEventListener('beforeunload', ask)
    return () => window.removeEventListener('beforeunload', ask)
  }, [isAsking, ask])
}
