/*
 * Turns a pronunciation score into a rating and draws both as a coloured ring with a label.
 * `getRating` picks an entry from `ratings`, whose name selects the translation key and whose
 * colours style the ring and text. The record button calls the same function for its
 * `buttonClass`, so both show the same verdict for a score.
 */
import { useTranslation } from '@/i18n'
import { Ring } from '@/ui/Ring'

/**
 * These are translation keys, not texts. Custom `labels` replace the whole object, so they need
 * all four keys.
 */
const defaultLabels = {
  title: 'speechRecognition:pronunciationScore',
  excellent: 'speechRecognition:excellent',
  good: 'speechRecognition:good',
  needsImprovement: 'speechRecognition:needsImprovement',
}

const sizes = {
  small: { ring: 'size-12', number: 'text-xs', rating: 'text-xs' },
  medium: { ring: 'size-16', number: 'text-sm', rating: 'text-sm' },
  large: { ring: 'size-18', number: 'text-base', rating: 'text-lg' },
}

/**
 * Must stay sorted from the highest `from` to the lowest, because the first match wins. `as const`
 * keeps each `name` a literal type, so it can index `labels`.
 */
const ratings = [
  {
    from: 80,
    name: 'excellent',
    ringColor: '#10b981',
    textClass: 'text-green-700',
    buttonClass: 'bg-green-700 ring-green-200 hover:bg-green-800',
  },
  {
    from: 60,
    name: 'good',
    ringColor: '#f59e0b',
    textClass: 'text-yellow-700',
    buttonClass: 'bg-yellow-700 ring-yellow-200 hover:bg-yellow-800',
  },
  {
    from: -Infinity,
    name: 'needsImprovement',
    ringColor: '#ef4444',
    textClass: 'text-red-700',
    buttonClass: 'bg-red-700 ring-red-200 hover:bg-red-800',
  },
] as const

/**
 * For example, 80 gives "excellent", 79.5 gives "good" and 59 falls through to the `-Infinity`
 * entry, which also catches negative scores.
 */
export const getRating = (score: number) => ratings.find(({ from }) => score >= from)!

/** Shows a pronunciation score as a ring with a rating. Renders nothing without a score. */
export function PronunciationScoreRing({
  score,
  className = '',
  size = 'medium',
  labels = defaultLabels,
}: {
  score: number | null | undefined
  className?: string
  size?: keyof typeof sizes
  /** Translation keys, for pages with their own texts. */
  labels?: typeof defaultLabels
}) {
  const { t } = useTranslation()
  // A score of 0 passes this check and is shown as 0%.
  if (score == null) return null
  const rating = getRating(score)
  const sizeClasses = sizes[size]
  return (
    <div role="status" className={`inline-flex items-center gap-3 ${className}`}>
      <div className={`relative shrink-0 ${sizeClasses.ring}`}>
        <Ring
          percent={score}
          radius={28}
          stroke={4}
          colour={rating.ringColor}
          className="size-full"
        />
        <span
          className={`absolute inset-0 grid place-items-center font-bold ${sizeClasses.number} ${rating.textClass}`}
        >
          {score}%
        </span>
      </div>
      <div className="text-left">
        <p className="text-xs text-slate-600">{t(labels.title)}</p>
        <p className={`font-semibold ${sizeClasses.rating} ${rating.textClass}`}>
          {t(labels[rating.name])}
        </p>
      </div>
    </div>
  )
}
