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
  const wordSearch = useSearch()
  const sentenceSearch = useSearch()
  const pageSize = usePageSize()
  // Return to page 1 during rendering, not in an effect, so that a new search sends only one request.
  const [wordPage, setWordPage] = useState({ page: 1, search: '' })
  if (wordPage.search !== wordSearch.debouncedText)
    setWordPage({ page: 1, search: wordSearch.debouncedText })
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
            <FavoriteSearch
              search={wordSearch}
              placeholder={t('review:favorites.searchPlaceholder')}
            />
            <FavoriteVocabularyList
              search={wordSearch}
              page={wordPage.page}
              pageSize={pageSize}
              onPageChange={(page) => setWordPage({ ...wordPage, page })}
              onFailure={setFailed}
            />
          </>
        ) : (
          <>
            <FavoriteSearch
              search={sentenceSearch}
              placeholder={t('review:favorites.sentenceSearchPlaceholder')}
            />
            <FavoriteSentenceList search={sentenceSearch} onFailure={setFailed} />
          </>
        )}
      </TabBar>
    </div>
  )
}
