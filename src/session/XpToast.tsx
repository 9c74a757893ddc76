import { Star } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useStableCallback } from '@/ui/action'

interface XpToastProps {
  xp?: number
  message?: string
  show?: boolean
  onClose?: () => void
}

const phaseDurations = { shown: 3000, leaving: 500 }

/**
 * Announces earned experience points for 3 seconds and then fades out. Changing `show` back to
 * false doesn't stop a toast that is visible.
 */
export function XpToast({ xp = 0, message = '', show = false, onClose }: XpToastProps) {
  const [phase, setPhase] = useState<'hidden' | 'shown' | 'leaving'>('hidden')
  const handleClose = useStableCallback(() => onClose?.())

  useEffect(() => {
    if (show) setPhase('shown')
  }, [show])

  useEffect(() => {
    if (phase === 'hidden') return
    const showNextPhase = () => {
      setPhase(phase === 'shown' ? 'leaving' : 'hidden')
      if (phase === 'leaving') handleClose()
    }
    const timer = setTimeout(showNextPhase, phaseDurations[phase])
    return () => clearTimeout(timer)
  }, [phase, handleClose])

  return (
    <div role="status" className="fixed top-20 right-4 z-50">
      {phase !== 'hidden' && (
        <div
          className={`flex items-center gap-3 rounded-2xl bg-linear-to-r from-blue-700 to-purple-700 px-4 py-3 text-white shadow-lg transition duration-500 starting:translate-y-4 starting:opacity-0 ${phase === 'leaving' ? '-translate-y-8 opacity-0' : ''}`}
        >
          <span className="rounded-full bg-white p-1.5">
            <Star aria-hidden className="size-5 fill-yellow-400 text-yellow-500" />
          </span>
          <div>
            <p className="font-bold">+{xp} XP</p>
            {message && <p className="text-sm">{message}</p>}
          </div>
        </div>
      )}
    </div>
  )
}
