import { WifiOff } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { Button, buttonClass } from '@/ui/Button'
import { EmptyState } from '@/ui/states'

/** Stands in for a page whose code could not be fetched. Lessons have no bars that would lead away. */
export function PageUnavailable() {
  const { t } = useTranslation()
  return (
    <EmptyState
      icon={<WifiOff aria-hidden className="size-12 text-brand-strong" />}
      title={t('auth:networkError')}
    >
      <Button onClick={() => window.location.reload()}>{t('notifications:retry')}</Button>
      <Link to={addresses.courses} className={buttonClass('quiet')}>
        {t('standardPages:listening.backToCourses')}
      </Link>
    </EmptyState>
  )
}
