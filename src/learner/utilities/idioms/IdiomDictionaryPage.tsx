import { BookOpen } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { KeepHeight } from '@/ui/KeepHeight'
import { PageBar } from '@/ui/PageBar'
import { SearchBox } from '@/ui/SearchBox'
import { EmptyState, Loading } from '@/ui/states'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { usePageSounds } from '../pageSounds'
import { UtilityHeader } from '../UtilityHeader'
import { IdiomCard } from './IdiomCard'
import { IdiomDetailModal } from './IdiomDetailModal'
import { type Idiom, fetchVocabularies } from './service'

/** From two pages back, five at most; near the end there are fewer. */
export function idiomPages(current: number, last: number) {
  const first = Math.max(1, current - 2)
  return Array.from({ length: Math.min(last, first + 4) - first + 1 }, (_, i) => first + i)
}

export default function IdiomDictionaryPage() {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const [opened, setOpened] = useState<Idiom>()
  const { query, change, goToPage } = useListQuery({ keywords: '' })
  const list = usePagedList({
    query,
    load: (asked) => fetchVocabularies({ ...asked, word_type: 'idiom', per_page: 12 }),
    goToPage,
  })
  const playSound = usePageSounds()

  const play = ({ audio, word }: Idiom) =>
    void playSound(audio, word ?? '', { rate: 0.8, fallbackToSpeech: !audio })
  // Text that was typed but not sent counts as soon as anything loads.
  const open = (page: number) => change({ keywords: text, page })
  const type = (typed: string) => {
    setText(typed)
    // An emptied field, also by its "×", takes back what the search has found, or hasn't.
    if (!typed && query.keywords) change({ keywords: '', page: 1 })
  }
  const search = (event: FormEvent) => {
    event.preventDefault()
    open(1)
    list.reload()
  }
  const previous = `« ${t('utilities:stories.pagination.previous')}`
  const next = `${t('utilities:stories.pagination.next')} »`

  const content = () => {
    if (list.loading) return <Loading label={t('utilities:idiomDictionary.loading')} />
    if (list.failure || !list.rows.length) {
      return (
        <EmptyState
          icon={<BookOpen aria-hidden className="size-16" />}
          title={t('utilities:idiomDictionary.noResults')}
        >
          <p>{t('utilities:idiomDictionary.noResultsMessage')}</p>
        </EmptyState>
      )
    }
    return (
      <>
        <ul className="grid gap-4 md:grid-cols-2 lg:grid-cols-3">
          {list.rows.map((idiom) => (
            <IdiomCard
              key={idiom.id}
              idiom={idiom}
              onPlay={() => play(idiom)}
              onOpen={() => setOpened(idiom)}
            />
          ))}
        </ul>
        <PageBar
          currentPage={list.currentPage}
          lastPage={list.lastPage}
          pages={idiomPages(list.currentPage, list.lastPage)}
          label={t('utilities:pages')}
          keepsNumbers
          onPageChange={(page) => page !== list.currentPage && open(page)}
          back={{ wide: previous, narrow: previous }}
          forward={{ wide: next, narrow: next }}
        />
      </>
    )
  }

  return (
    <>
      <UtilityHeader
        title={t('utilities:idiomDictionary.header.title')}
        subtitle={t('utilities:idiomDictionary.header.subtitle')}
        back={t('utilities:idiomDictionary.back')}
      />
      <form onSubmit={search} className="my-5 flex gap-3">
        <SearchBox
          placeholder={t('utilities:idiomDictionary.search.placeholder')}
          value={text}
          onChange={type}
          className="min-w-0 grow"
        />
        <Button type="submit" disabled={list.loading} className="whitespace-nowrap">
          {t(
            list.loading
              ? 'utilities:idiomDictionary.search.searching'
              : 'utilities:idiomDictionary.search.button',
          )}
        </Button>
      </form>
      <KeepHeight while={list.loading}>{content()}</KeepHeight>
      <IdiomDetailModal idiom={opened} onPlay={play} onClose={() => setOpened(undefined)} />
    </>
  )
}
