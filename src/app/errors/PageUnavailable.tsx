import { WifiOff } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/states'

/** Stands in for a page whose code could not be fetched. */
export function PageUnavailable() {
  const { t } = useTranslation()
  return (
    <EmptyState
      icon={<WifiOff aria-hidden className="size-12 text-brand-strong" />}
      title={t('auth:networkError')}
    >
      <Button onClick={() => window.location.reload()}>{t('notifications:retry')}</Button>
    </EmptyState>
  )
}
