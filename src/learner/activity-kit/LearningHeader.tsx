import { Flag, Lightbulb, Settings, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import { IconButton } from '@/ui/Button'
import { useDismiss } from '@/ui/dismiss'
import { fullWidthBarClass, useStatusBarMargin } from '@/ui/topBar'
import { useLeave } from './leaving'

type Setter = (value: boolean) => void

export interface LearningHeaderProps {
  title?: string
  /** Address that the close button opens. Ignored if `onBackClick` is set. */
  backUrl?: string
  onBackClick?: () => void
  onShowGuide?: () => void
  onReportIssue?: () => void
  className?: string
  showSettings?: boolean
  setShowSettings?: Setter
  showIPA?: boolean
  setShowIPA?: Setter
  showVietnamese?: boolean
  setShowVietnamese?: Setter
  autoRecord?: boolean
  setAutoRecord?: Setter
  autoPlayAudio?: boolean
  setAutoPlayAudio?: Setter
  /** Extra rows for the settings panel. */
  customSettings?: ReactNode[]
  showProgressBar?: boolean
  /** Starts at 0. */
  currentIndex?: number
  totalItems?: number
}

/** The top bar of a lesson activity. The parent keeps the state of all settings. */
export function LearningHeader({
  title,
  backUrl = addresses.courses,
  onBackClick,
  onShowGuide,
  onReportIssue,
  className = '',
  showSettings = false,
  setShowSettings,
  customSettings = [],
  showProgressBar,
  currentIndex = 0,
  totalItems = 0,
  ...settings
}: LearningHeaderProps) {
  const { t } = useTranslation()
  const leave = useLeave()
  const shellMargin = useStatusBarMargin()
  const dismissHandlers = useDismiss(showSettings, () => setShowSettings?.(false))
  const heading = title || t('learningHeader:defaultTitle')

  const switchRows = [
    ['showIPA', settings.showIPA, settings.setShowIPA],
    ['showVietnamese', settings.showVietnamese, settings.setShowVietnamese],
    ['autoRecord', settings.autoRecord, settings.setAutoRecord],
    ['autoPlayAudio', settings.autoPlayAudio, settings.setAutoPlayAudio],
  ] as const
  const hasSettings = customSettings.length > 0 || switchRows.some(([, , set]) => set)

  return (
    <header
      className={`sticky top-0 z-30 w-full bg-white px-2 sm:px-4 ${fullWidthBarClass} ${className}`}
    >
      <div
        className={`grid h-14 grid-cols-[1fr_minmax(0,auto)_1fr] items-center gap-2 ${shellMargin}`}
      >
        <IconButton
          icon={X}
          label={t('common:close')}
          onClick={onBackClick ?? (() => leave(backUrl))}
        />
        <h1 title={heading} className="truncate text-lg font-semibold">
          {heading}
        </h1>
        <div className="relative flex justify-end" {...dismissHandlers}>
          {onShowGuide && (
            <IconButton
              icon={Lightbulb}
              label={t('learningHeader:guideTooltip')}
              onClick={onShowGuide}
            />
          )}
          {onReportIssue && (
            <IconButton
              icon={Flag}
              label={t('learningHeader:reportIssueTooltip')}
              onClick={onReportIssue}
            />
          )}
          {hasSettings && (
            <IconButton
              icon={Settings}
              label={t('learningHeader:settingsTitle')}
              aria-expanded={showSettings}
              className={showSettings ? 'bg-orange-100 text-link' : ''}
              iconClass={`size-5 transition-transform ${showSettings ? 'rotate-90' : ''}`}
              onClick={() => setShowSettings?.(!showSettings)}
            />
          )}
          {showSettings && (
            <section
              aria-label={t('learningHeader:settingsTitle')}
              className="absolute top-full right-0 z-10 mt-1 max-h-[70vh] w-72 max-w-[90vw] overflow-y-auto rounded-2xl border border-line bg-white p-2 shadow-lg"
            >
              <div className="flex items-center justify-between pl-3">
                <h2 className="font-semibold">{t('learningHeader:settingsTitle')}</h2>
                <IconButton
                  icon={X}
                  label={t('common:close')}
                  onClick={() => setShowSettings?.(false)}
                />
              </div>
              {switchRows.map(
                ([label, isOn = false, set]) =>
                  set && (
                    <Switch
                      key={label}
                      label={t(`learningHeader:${label}`)}
                      isOn={isOn}
                      onChange={set}
                    />
                  ),
              )}
              {customSettings.length > 0 && <hr className="my-2 border-line" />}
              {customSettings}
            </section>
          )}
        </div>
      </div>
      {showProgressBar && (
        <Progress current={totalItems ? currentIndex + 1 : 0} total={totalItems} />
      )}
    </header>
  )
}

const Switch = (props: { label: string; isOn: boolean; onChange: Setter }) => (
  <button
    type="button"
    role="switch"
    aria-checked={props.isOn}
    className="flex min-h-11 w-full items-center justify-between gap-3 rounded-xl px-3 text-left hover:bg-slate-100"
    onClick={() => props.onChange(!props.isOn)}
  >
    {props.label}
    <span
      aria-hidden
      className={`h-6 w-11 shrink-0 rounded-full p-0.5 transition-colors ${props.isOn ? 'bg-blue-600' : 'bg-slate-400'}`}
    >
      <span
        className={`block size-5 rounded-full bg-white transition-transform ${props.isOn ? 'translate-x-5' : ''}`}
      />
    </span>
  </button>
)

function Progress({ current, total }: { current: number; total: number }) {
  const { t } = useTranslation()
  const label = t('review:vocabularyReview.progress')
  const percent = total ? (current / total) * 100 : 0
  return (
    <div className="pb-2 text-sm text-slate-700">
      <div className="flex justify-between">
        <span>{label}</span>
        <span role="status">{`${current}/${total}`}</span>
      </div>
      <div
        role="progressbar"
        aria-label={label}
        aria-valuenow={Math.round(percent)}
        className="mt-1 h-2 overflow-hidden rounded-full bg-slate-200"
      >
        <div
          className="h-full rounded-full bg-brand transition-[width] duration-300"
          style={{ width: `${percent}%` }}
        />
      </div>
    </div>
  )
}
