import { Heart, X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/ui/Button'
import { Notice } from '@/ui/Notice'
import { PageHeader } from '@/ui/PageHeader'
import { TabBar } from '@/ui/TabBar'
import type { ListFailure } from './FavoriteList'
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
  const getPageSize = usePageSize()
  // Return to page 1 during rendering, not in an effect, so that a new search sends only one request.
  const [wordPage, setWordPage] = useState({ page: 1, search: '' })
  if (wordPage.search !== wordSearch.debouncedText)
    setWordPage({ page: 1, search: wordSearch.debouncedText })
  const [failure, setFailure] = useState<ListFailure>()
  const error = useRef<HTMLDivElement>(null)
  useEffect(() => {
    error.current?.scrollIntoView({ block: 'nearest' }) // the user may have scrolled down to the page numbers
  }, [failure])

  return (
    <div className="space-y-4">
      <PageHeader
        icon={<Heart aria-hidden className="size-7 fill-red-600 text-red-600" />}
        title={t('review:favorites.list')}
        text={t('review:favorites.listSubtitle')}
      />
      {failure && (
        <div ref={error}>
          <Notice kind="error">
            <div className="flex items-center gap-2">
              <div className="grow">
                <p>{t('review:favorites.error')}</p>
                {failure.hasRows && <p>{t('review:favorites.previousList')}</p>}
              </div>
              <Button look="secondary" className="whitespace-nowrap" onClick={failure.reload}>
                {t('common:refresh')}
              </Button>
              <IconButton icon={X} label="Dismiss" onClick={() => setFailure(undefined)} />
            </div>
          </Notice>
        </div>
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
              getPageSize={getPageSize}
              onPageChange={(page) => setWordPage({ ...wordPage, page })}
              onFailure={setFailure}
            />
          </>
        ) : (
          <>
            <FavoriteSearch
              search={sentenceSearch}
              placeholder={t('review:favorites.sentenceSearchPlaceholder')}
            />
            <FavoriteSentenceList search={sentenceSearch} onFailure={setFailure} />
          </>
        )}
      </TabBar>
    </div>
  )
}
