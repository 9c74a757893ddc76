/*
 * Lets learners search and page through idioms, listen to them and open their details. The text in
 * the search field is separate from the submitted query, and `usePagedList` loads the rows for
 * that query. A search or a page change updates the query, while opening a card only sets the
 * idiom that the dialog shows. Cards and dialog share one play function.
 */
import { BookOpen } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { ListBody } from '@/ui/ListBody'
import { PageBar } from '@/ui/PageBar'
import { SearchBox } from '@/ui/SearchBox'
import { EmptyState } from '@/ui/states'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { usePageSounds } from '../pageSounds'
import { UtilityHeader } from '../UtilityHeader'
import { IdiomCard } from './IdiomCard'
import { IdiomDetailModal } from './IdiomDetailModal'
import { type Idiom, fetchVocabularies } from './service'

/** Returns up to five page numbers, starting two pages before the current one. */
export function getIdiomPageNumbers(currentPage: number, lastPage: number) {
  // Page 6 of 10 gives 4 to 8, and page 1 starts at 1 instead of -1.
  const firstNumber = Math.max(1, currentPage - 2)
  // The window is not moved back near the end: page 9 of 10 gives only 7 to 10, because min(10,
  // 11) - 7 + 1 = 4. With a last page of 0, the length is 0 and the result is empty.
  return Array.from(
    { length: Math.min(lastPage, firstNumber + 4) - firstNumber + 1 },
    (_, i) => firstNumber + i,
  )
}

export default function IdiomDictionaryPage() {
  const { t } = useTranslation()
  // What is in the search field now. `query.keywords` holds what was last submitted, and the two
  // differ while the user types.
  const [text, setText] = useState('')
  const [openedIdiom, setOpenedIdiom] = useState<Idiom>()
  const { query, change, filter, goToPage } = useListQuery({ keywords: '' })
  const list = usePagedList({
    query,
    // The fixed fields come after the spread, so nothing in the query can replace them.
    load: (listQuery) => fetchVocabularies({ ...listQuery, word_type: 'idiom', per_page: 12 }),
    goToPage,
  })
  const playSound = usePageSounds()

  // Plays at a reduced rate. Speech is allowed as a fallback only for an idiom without `audio`.
  const play = ({ audio, word }: Idiom) =>
    void playSound(audio, word ?? '', { rate: 0.8, fallbackToSpeech: !audio })
  // Opening another page also searches for text that was typed but not submitted.
  const openPage = (page: number) => change({ keywords: text, page })
  const changeText = (newText: string) => {
    setText(newText)
    // Clearing the search field shows all idioms again, without pressing the search button.
    if (!newText && query.keywords) filter({ keywords: '' })
  }
  // Without `preventDefault`, the browser would submit the form itself and reload the page.
  // Submitting the same text again leaves the keywords as they are, so the list is also told to
  // reload.
  const search = (event: FormEvent) => {
    event.preventDefault()
    filter({ keywords: text })
    list.reload()
  }
  // Also serves as the label on narrow screens, like `next`.
  const previous = `« ${t('utilities:stories.pagination.previous')}`
  const next = `${t('utilities:stories.pagination.next')} »`

  // While a search is running, its button is disabled, but only until the user changes the text.
  const isSearching = list.loading && text === query.keywords

  // A click on the current page's number is ignored, so it neither loads again nor submits typed
  // text. The dialog stays mounted outside the list body, so it does not depend on what the list
  // is showing.
  return (
    <>
      <UtilityHeader
        title={t('utilities:idiomDictionary.header.title')}
        subtitle={t('utilities:idiomDictionary.header.subtitle')}
        backLabel={t('utilities:idiomDictionary.back')}
      />
      <form onSubmit={search} className="my-5 flex gap-3">
        <SearchBox
          placeholder={t('utilities:idiomDictionary.search.placeholder')}
          value={text}
          onChange={changeText}
          className="min-w-0 grow"
        />
        <Button type="submit" disabled={isSearching} className="whitespace-nowrap">
          {t(
            isSearching
              ? 'utilities:idiomDictionary.search.searching'
              : 'utilities:idiomDictionary.search.button',
          )}
        </Button>
      </form>
      <ListBody
        list={list}
        page={query.page}
        loading={t('utilities:idiomDictionary.loading')}
        failed={{ title: t('utilities:idiomDictionary.loadError'), retry: t('common:refresh') }}
        empty={
          <EmptyState
            icon={<BookOpen aria-hidden className="size-16" />}
            title={t('utilities:idiomDictionary.noResults')}
          >
            <p>{t('utilities:idiomDictionary.noResultsMessage')}</p>
          </EmptyState>
        }
      >
        <ul className="grid gap-4 md:grid-cols-2 lg:grid-cols-3">
          {list.rows.map((idiom) => (
            <IdiomCard
              key={idiom.id}
              idiom={idiom}
              onPlay={() => play(idiom)}
              onOpen={() => setOpenedIdiom(idiom)}
            />
          ))}
        </ul>
        <PageBar
          currentPage={list.currentPage}
          lastPage={list.lastPage}
          pages={getIdiomPageNumbers(list.currentPage, list.lastPage)}
          label={t('utilities:pages')}
          keepsNumbers
          onPageChange={(page) => page !== list.currentPage && openPage(page)}
          back={{ wide: previous, narrow: previous }}
          forward={{ wide: next, narrow: next }}
        />
      </ListBody>
      <IdiomDetailModal
        idiom={openedIdiom}
        onPlay={play}
        onClose={() => setOpenedIdiom(undefined)}
      />
    </>
  )
}
