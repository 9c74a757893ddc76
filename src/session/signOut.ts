import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { useAuth } from './AuthProvider'
import { failureKey } from './failure'
import { withdrawPushToken } from './pushToken'

/** What every sign-out button does, with the flag that disables it. Whoever can't sign out is told so. */
export function useSignOut() {
  const { t } = useTranslation()
  const { logout } = useAuth()
  return useAction(async () => {
    await withdrawPushToken()
    await logout().catch((failure: unknown) => toast.error(t(failureKey(failure))))
  })
}
