import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { useAuth } from './AuthProvider'
import { failureTextKey } from './failure'
import { withdrawPushToken } from './pushToken'

/** Returns the sign-out function for buttons, and whether it is running. A toast shows a failure. */
export function useSignOut() {
  const { t } = useTranslation()
  const { logout } = useAuth()
  return useAction(async () => {
    await withdrawPushToken()
    await logout().catch((failure: unknown) => toast.error(t(failureTextKey(failure))))
  })
}
