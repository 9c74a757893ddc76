import { Heart, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/ui/Button'
import { Notice } from '@/ui/Notice'
import { PageHeader } from '@/ui/PageHeader'
import { TabBar } from '@/ui/TabBar'
import { FavoriteSearch } from './FavoriteSearch'
import { FavoriteSentenceList } from './FavoriteSentenceList'
import { FavoriteVocabularyList } from './FavoriteVocabularyList'
import { usePageSize } from './pageSize'
import { useSearch } from './search'

export default function FavoritesPage() {
  const { t } = useTranslation()
  const [tab, setTab] = useState<'vocabulary' | 'sentences'>('vocabulary')
  const words = useSearch()
  const sentences = useSearch()
  const pageSize = usePageSize()
  // A page number belongs to its search; another search begins on page 1, in the same request.
  const [place, setPlace] = useState({ page: 1, search: '' })
  if (place.search !== words.waitUntilLoaded) setPlace({ page: 1, search: words.waitUntilLoaded })
  const [hasFailed, setFailed] = useState(false)

  return (
    <div className="space-y-4">
      <PageHeader
        icon={<Heart aria-hidden className="size-7 fill-red-600 text-red-600" />}
        title={t('review:favorites.list')}
        text={t('review:favorites.listSubtitle')}
      />
      {hasFailed && (
        <Notice kind="error">
          <span className="flex items-center justify-between">
            {t('review:favorites.error')}
            <IconButton icon={X} label="Dismiss" onClick={() => setFailed(false)} />
          </span>
        </Notice>
      )}
      <TabBar
        tabs={[
          { value: 'vocabulary', label: t('review:favorites.vocabularyTab') },
          { value: 'sentences', label: t('review:favorites.sentenceTab') },
        ]}
        value={tab}
        onChange={setTab}
      >
        {tab === 'vocabulary' ? (
          <>
            <FavoriteSearch search={words} placeholder={t('review:favorites.searchPlaceholder')} />
            <FavoriteVocabularyList
              search={words}
              page={place.page}
              pageSize={pageSize}
              onPageChange={(page) => setPlace({ ...place, page })}
              onFailure={setFailed}
            />
          </>
        ) : (
          <>
            <FavoriteSearch
              search={sentences}
              placeholder={t('review:favorites.sentenceSearchPlaceholder')}
            />
            <FavoriteSentenceList search={sentences} onFailure={setFailed} />
          </>
        )}
      </TabBar>
    </div>
  )
}
