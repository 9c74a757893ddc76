import { ArrowUp } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'

/** Returns whether the page is scrolled down by more than `getThreshold()` pixels. */
export function useScrolledBeyond(getThreshold: () => number): boolean {
  const [isBeyond, setIsBeyond] = useState(false)
  useEffect(() => {
    const update = () => setIsBeyond(window.scrollY > getThreshold())
    update()
    window.addEventListener('scroll', update, { passive: true })
    return () => window.removeEventListener('scroll', update)
  }, [getThreshold])
  return isBeyond
}

const getScrollThreshold = () => 300

export function ScrollToTop() {
  const { t } = useTranslation()
  const isShown = useScrolledBeyond(getScrollThreshold)
  return (
    <button
      type="button"
      aria-label={t('common:backToTop')}
      tabIndex={isShown ? 0 : -1}
      onClick={() => window.scrollTo({ top: 0, behavior: 'smooth' })}
      className={`fixed right-4 bottom-24 z-20 inline-flex size-12 items-center justify-center rounded-full bg-brand text-ink shadow-lg transition-[opacity,visibility] duration-300 lg:bottom-6 ${
        isShown ? '' : 'pointer-events-none invisible opacity-0'
      }`}
    >
      <ArrowUp aria-hidden />
    </button>
  )
}
