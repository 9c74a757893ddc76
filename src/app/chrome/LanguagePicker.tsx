import { type ComponentType, useState } from 'react'
import { useTranslation } from '@/i18n'
import { languages, primaryLanguage } from '@/i18n'
import { tryReloadForMissingChunk } from '@/session/page'
import { useAction } from '@/ui/action'
import { toast } from '@/ui/toast'
import { Flag } from './Flag'

/** Shows the current language and opens the dialog to choose another one. */
export function LanguagePicker({ className }: { className?: string }) {
  const { t, i18n } = useTranslation()
  const current = languages.find(({ code }) => code === primaryLanguage(i18n.language))
  const [Dialog, setDialog] = useState<ComponentType<{ onClose: () => void }>>()

  // Handle a failed import here, because the error boundary would replace the whole page.
  const [openDialog] = useAction(async () => {
    try {
      const { LanguageDialog } = await import('./LanguageDialog')
      setDialog(() => LanguageDialog)
    } catch (failure) {
      await tryReloadForMissingChunk(failure)
      toast.error(t('auth:networkError'))
    }
  })
  return (
    <>
      <button
        type="button"
        title={t('navbar:selectLanguage')}
        aria-haspopup="dialog"
        className={
          className ??
          'flex min-h-11 min-w-0 items-center gap-1.5 rounded-lg px-1 text-left text-[min(0.875rem,6vw)]/5 hover:bg-slate-100 sm:px-2'
        }
        onClick={openDialog}
      >
        <Flag code={current?.code ?? 'vi'} />
        <span>{current?.name}</span>
      </button>
      {Dialog && <Dialog onClose={() => setDialog(undefined)} />}
    </>
  )
}
