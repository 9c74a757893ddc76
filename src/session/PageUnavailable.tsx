import { WifiOff } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/states'

const reload = () => window.location.reload()

/**
 * Replaces a page whose code could not be loaded. It has a link of its own, because lessons show no
 * navigation bars.
 */
export function PageUnavailable() {
  const { t } = useTranslation()
  useEffect(() => {
    window.addEventListener('online', reload)
    return () => window.removeEventListener('online', reload)
  }, [])
  return (
    <EmptyState
      icon={<WifiOff aria-hidden className="size-12 text-brand-strong" />}
      title={t('auth:networkError')}
    >
      <Button onClick={reload}>{t('courses:coursesPage.retry')}</Button>
      <Link to={addresses.courses} className={buttonClass('quiet')}>
        {t('bottomNavigation:backToCourses')}
      </Link>
    </EmptyState>
  )
}
