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

/**
 * Tells the user that the device is offline. For lists whose entries can't be opened without a
 * network.
 */
export function OfflineNotice() {
  const { t } = useTranslation()
  const isOnline = useSyncExternalStore(subscribeToNetworkState, () => navigator.onLine)
  return isOnline ? null : <Notice kind="info">{t('messages:offline')}</Notice>
}
