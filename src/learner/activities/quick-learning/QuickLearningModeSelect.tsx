/*
 * Offers the study modes as a row or grid of buttons and reports the pressed one to the parent. It
 * keeps no state and loads nothing itself.
 */
import { BookOpen, type LucideIcon, MessageSquareText, Shuffle } from 'lucide-react'
import { useTranslation } from '@/i18n'
import type { QuickLearningMode } from './service'

/**
 * The order here is the order on the page. Each key is passed to `onModeSelect` and is also part
 * of the translation keys, so "mixed" reads `mode.mixed.title` and `mode.mixed.desc`. A new mode
 * needs both texts as well as an icon.
 */
const modes: [key: QuickLearningMode, icon: LucideIcon][] = [
  ['vocabulary', BookOpen],
  ['sentence', MessageSquareText],
  ['mixed', Shuffle],
]

export function QuickLearningModeSelect({
  onModeSelect,
}: {
  onModeSelect: (mode: QuickLearningMode) => void
}) {
  const { t } = useTranslation()
  return (
    <>
      <p className="mb-4 text-slate-600">{t('standardPages:interactive.mode.selectSubtitle')}</p>
      <div className="grid gap-3 md:grid-cols-2 lg:grid-cols-3 sideways:grid-cols-3">
        {modes.map(([mode, Icon]) => (
          <button
            key={mode}
            type="button"
            className="flex items-center gap-4 rounded-2xl border border-line p-4 text-left hover:border-brand hover:bg-orange-50 md:flex-col md:text-center"
            onClick={() => onModeSelect(mode)}
          >
            <span className="rounded-full bg-orange-100 p-3 text-link">
              <Icon aria-hidden className="size-6" />
            </span>
            <span>
              <span className="block font-semibold">
                {t(`standardPages:interactive.mode.${mode}.title`)}
              </span>
              <span className="text-sm text-slate-600">
                {t(`standardPages:interactive.mode.${mode}.desc`)}
              </span>
            </span>
          </button>
        ))}
      </div>
    </>
  )
}
