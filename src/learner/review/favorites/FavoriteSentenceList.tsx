import { Volume2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { formatIpa } from '@/learner/activity-kit/ipa'
import { englishPhrase, translationOrVietnamese } from '@/learner/activity-kit/phrase'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import { removeFavoriteSentence } from '@/learner/activity-kit/service'
import { IconButton } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { FavoriteList, type ListFailure, RemoveButton, useFavoriteSounds } from './FavoriteList'
import type { Search } from './search'
import { fetchFavoriteSentences } from './service'

interface Props {
  search: Search
  onFailure: (failure: ListFailure | undefined) => void
}

export function FavoriteSentenceList({ search, onFailure }: Props) {
  const { t, i18n } = useTranslation()
  const play = useFavoriteSounds()
  const list = useLoaded(
    { text: search.debouncedText, language: i18n.language },
    ({ text }) => fetchFavoriteSentences({ search: text.trim() || undefined }),
    (error) => console.error('Error loading favorite sentences:', error),
  )
  useOnAppReturn(list.refreshUnlessLoading)
  const sentences = list.data ?? []
  const removeFromList = (removedId: number) => {
    list.setData((old) => old?.filter(({ id }) => id !== removedId))
    list.refreshSilently()
  }
  return (
    <FavoriteList
      {...list}
      rows={sentences}
      total={sentences.length}
      lastPage={1}
      search={search}
      onFailure={onFailure}
      notFoundTexts={['favoriteSentence.noSentenceFound', 'favoriteSentence.noMatchingSentence']}
      emptyTexts={['favoriteSentence.noFavoriteSentence', 'favoriteSentence.markFavoritesToReview']}
    >
      <ul className="space-y-3">
        {sentences.map(({ id, name, ipa, audio, translations, translate_vn }) => (
          <li
            key={id}
            className="flex items-start gap-1 rounded-2xl border border-line bg-white p-4"
          >
            <div className="min-w-0 grow space-y-1 wrap-anywhere">
              <PhraseLine {...englishPhrase(name)} className="text-lg font-semibold" />
              {ipa && (
                <p lang="en" className="text-sm text-slate-600">
                  {formatIpa(ipa)}
                </p>
              )}
              <PhraseLine
                {...translationOrVietnamese(translations?.name, translate_vn)}
                className="text-green-800"
              />
            </div>
            {audio && (
              <IconButton
                icon={Volume2}
                label={t('components:favoriteSentence.playAudioTooltip')}
                onClick={() => play(audio)}
              />
            )}
            <RemoveButton
              textGroup="favoriteSentence"
              remove={() => removeFavoriteSentence(id)}
              onRemoved={() => removeFromList(id)}
            />
          </li>
        ))}
      </ul>
    </FavoriteList>
  )
}
