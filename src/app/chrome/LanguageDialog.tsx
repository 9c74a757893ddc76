import { Check } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { changeLanguage, languages, primaryLanguage } from '@/i18n'
import { useAuth } from '@/session/AuthProvider'
import { failureTextKey } from '@/session/failure'
import { updateProfile } from '@/session/profile'
import { updateCurrentUser } from '@/session/user'
import { useAction } from '@/ui/action'
import { Dialog } from '@/ui/Dialog'
import { toast } from '@/ui/toast'
import { Flag } from './Flag'

/** Changes the interface language. For signed-in users, the server saves the choice first. */
export function LanguageDialog({ onClose }: { onClose: () => void }) {
  const { t, i18n } = useTranslation()
  const { user } = useAuth()

  const [choose, saving] = useAction(async (code: string) => {
    if (user) {
      try {
        await updateProfile({ native_language: code })
      } catch (failure) {
        toast.error(t(failureTextKey(failure)))
        return
      }
      updateCurrentUser(user.id, { native_language: code })
    }
    await changeLanguage(code)
    onClose()
  })

  return (
    <Dialog
      open
      title={t('navbar:selectLanguage')}
      closeLabel={t('common:close')}
      onClose={onClose}
    >
      <ul className="space-y-1">
        {languages.map(({ code, name }) => {
          const isCurrent = code === primaryLanguage(i18n.language)
          return (
            <li key={code}>
              <button
                type="button"
                lang={code}
                aria-pressed={isCurrent}
                disabled={saving}
                className="flex min-h-12 w-full items-center gap-3 rounded-xl px-3 text-left hover:bg-slate-100 aria-pressed:bg-orange-50 aria-pressed:font-semibold"
                onClick={() => choose(code)}
              >
                <Flag code={code} /> {name}
                {isCurrent && <Check aria-hidden className="ml-auto size-5 text-brand-strong" />}
              </button>
            </li>
          )
        })}
      </ul>
    </Dialog>
  )
}
