import { Check, Download, X } from 'lucide-react'
import { create } from 'zustand'
import { useTranslation } from '@/i18n'
import { stored } from '@/api/stored'
import { useAction } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'

/** The browser's event that offers to install the client. TypeScript's own types lack this event. */
interface InstallOffer extends Event {
  prompt(): Promise<unknown>
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>
}

/** Local storage key. The value is "true" after the learner has declined the installation. */
const dismissedKey = 'pwa-install-dismissed'
/** Local storage key for the time when the learner declined, in milliseconds. */
const dismissedTimeKey = 'pwa-install-dismissed-time'

const sevenDays = 7 * 24 * 60 * 60 * 1000
const offerDelay = 3000

const isDismissed = () =>
  Boolean(stored.get(dismissedKey)) &&
  Date.now() - Number.parseInt(stored.get(dismissedTimeKey) ?? '', 10) < sevenDays

function dismiss() {
  stored.set(dismissedKey, 'true')
  stored.set(dismissedTimeKey, String(Date.now()))
}

function removeDismissal() {
  stored.remove(dismissedKey)
  stored.remove(dismissedTimeKey)
}

/** The browser's offer to install the client, from three seconds after the browser has sent it. */
const useInstallOffer = create<{ offer?: InstallOffer }>(() => ({}))
const clearOffer = () => useInstallOffer.setState({ offer: undefined })

function listenForOffer() {
  let timer: ReturnType<typeof setTimeout>
  const showOfferLater = (event: Event) => {
    event.preventDefault() // hides the browser's own banner
    clearTimeout(timer)
    timer = setTimeout(() => useInstallOffer.setState({ offer: event as InstallOffer }), offerDelay)
  }
  const handleInstallation = () => {
    window.removeEventListener('beforeinstallprompt', showOfferLater)
    clearTimeout(timer)
    clearOffer()
    removeDismissal() // after an uninstallation, the offer may appear again
  }
  window.addEventListener('beforeinstallprompt', showOfferLater)
  window.addEventListener('appinstalled', handleInstallation)
}

// Don't wait for the first render: the browser sends its offer only once, when the page has loaded.
if (!window.matchMedia('(display-mode: standalone)').matches && !isDismissed()) listenForOffer()

export function PwaInstallPrompt() {
  const { t } = useTranslation()
  const { offer } = useInstallOffer()
  const [install, installing] = useAction(async () => {
    await offer!.prompt()
    const { outcome } = await offer!.userChoice
    console.log(`User ${outcome === 'accepted' ? 'accepted' : 'dismissed'} the install prompt`)
    clearOffer()
  })
  if (!offer) return null

  const decline = () => {
    dismiss()
    clearOffer()
  }
  return (
    <section
      aria-labelledby="install-title"
      className="animate-slide-up fixed inset-x-4 bottom-4 z-45 overflow-hidden rounded-2xl bg-white shadow-2xl sm:left-auto sm:w-full sm:max-w-md"
    >
      <header className="flex items-center gap-3 bg-brand p-4 text-ink">
        <img
          src="/images/logo.png"
          alt="Ovelta Zaravav"
          className="size-12 rounded-xl bg-white object-contain p-1"
        />
        <div className="grow">
          <p className="text-lg font-bold">{t('pwa:appName')}</p>
          <p className="text-sm">{t('pwa:tagline')}</p>
        </div>
        <IconButton icon={X} label={t('pwa:installPrompt.buttons.close')} onClick={decline} />
      </header>
      <div className="space-y-3 p-4">
        <h2 id="install-title" className="text-lg font-semibold">
          {t('pwa:installPrompt.title')}
        </h2>
        <p className="text-sm text-slate-600">{t('pwa:installPrompt.description')}</p>
        <ul className="space-y-1.5 text-sm">
          {(['quickAccess', 'offlineMode', 'nativeExperience'] as const).map((feature) => (
            <li key={feature} className="flex gap-2">
              <Check aria-hidden className="size-5 shrink-0 text-brand-strong" />
              {t(`pwa:installPrompt.features.${feature}`)}
            </li>
          ))}
        </ul>
        <div className="flex gap-2 pt-1">
          <Button className="grow" disabled={installing} onClick={install}>
            <Download aria-hidden className="size-5" /> {t('pwa:installPrompt.buttons.install')}
          </Button>
          <Button look="secondary" onClick={decline}>
            {t('pwa:installPrompt.buttons.later')}
          </Button>
        </div>
      </div>
    </section>
  )
}
