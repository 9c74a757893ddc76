import { useSyncExternalStore } from 'react'
import { useTranslation } from '@/i18n'
import { Notice } from './Notice'

function subscribe(change: () => void) {
  const watching = new AbortController()
  for (const event of ['online', 'offline']) {
    window.addEventListener(event, change, { signal: watching.signal })
  }
  return () => watching.abort()
}

/** For lists whose entries need a network to open. */
export function OfflineNotice() {
  const { t } = useTranslation()
  const isOnline = useSyncExternalStore(subscribe, () => navigator.onLine)
  return isOnline ? null : <Notice kind="info">{t('messages:offline')}</Notice>
}
