import { useSyncExternalStore } from 'react'
import { useTranslation } from '@/i18n'
import { Notice } from './Notice'

function subscribeToNetworkState(onChange: () => void) {
  const listeners = new AbortController()
  for (const event of ['online', 'offline']) {
    window.addEventListener(event, onChange, { signal: listeners.signal })
  }
  return () => listeners.abort()
}

/** For lists whose entries need a network to open. */
export function OfflineNotice() {
  const { t } = useTranslation()
  const isOnline = useSyncExternalStore(subscribeToNetworkState, () => navigator.onLine)
  return isOnline ? null : <Notice kind="info">{t('messages:offline')}</Notice>
}
