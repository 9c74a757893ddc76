/*
 * Shows one idiom in the results with its pronunciation and Vietnamese meaning. It keeps no state:
 * playing and opening are left to the parent's callbacks.
 */
import { Volume2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { vietnamesePhrase } from '@/learner/activity-kit/phrase'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { IconButton } from '@/ui/Button'
import type { Idiom } from './service'

interface IdiomCardProps {
  idiom: Idiom
  onPlay: () => void
  onOpen: () => void
}

/** A click anywhere on the card opens the idiom, except on the play button. */
export function IdiomCard({ idiom, onPlay, onOpen }: IdiomCardProps) {
  const { t } = useTranslation()
  const detailsLabel = t('utilities:idiomDictionary.viewDetails')
  // Without this fallback, the button labels would contain the text "undefined".
  const word = idiom.word ?? ''
  // The `after:` layer of the details button fills the whole card, because the `li` is its nearest
  // positioned ancestor. `z-10` lifts the play button above that layer, otherwise its clicks would
  // open the idiom. This way, the card needs no click handler of its own and no nested buttons.
  return (
    <li className="relative flex flex-col gap-1 rounded-2xl bg-white p-5 wrap-anywhere shadow-sm transition-shadow hover:shadow-md">
      <div className="flex items-start justify-between gap-3">
        <h2 lang="en" className="line-clamp-2 text-lg font-semibold">
          {word}
        </h2>
        <IconButton
          icon={Volume2}
          label={`${t('common:player.play')}: ${word}`}
          onClick={onPlay}
          className="z-10 bg-orange-50 text-link"
        />
      </div>
      {idiom.ipa && (
        <p lang="en" className="text-sm text-slate-600">
          {idiom.ipa}
        </p>
      )}
      <PhraseLine {...vietnamesePhrase(idiom.word_vn)} className="line-clamp-2" />
      <button
        type="button"
        onClick={onOpen}
        aria-label={`${detailsLabel} ${word}`}
        className="mt-auto self-start pt-2 text-sm font-medium text-link after:absolute after:inset-0 after:rounded-2xl"
      >
        {detailsLabel}
      </button>
    </li>
  )
}
