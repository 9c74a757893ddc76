import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { useAuth } from './AuthProvider'
import { failureTextKey } from './failure'
import { registerPushToken, withdrawPushToken } from './pushToken'

/**
 * Returns a function that signs the user out, and whether the sign-out is running. If the sign-out
 * fails, a toast shows the error.
 */
export function useSignOut() {
  const { t } = useTranslation()
  const { logout } = useAuth()
  return useAction(async () => {
    await withdrawPushToken()
    try {
      await logout()
    } catch (failure) {
      toast.error(t(failureTextKey(failure)))
      void registerPushToken()
    }
  })
}
