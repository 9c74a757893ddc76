import { Globe, List, RefreshCw, SearchX, UserRound } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { Button, IconButton, buttonClass } from '@/ui/Button'
import { matchesSearch } from '@/ui/matchesSearch'
import { PageHeader } from '@/ui/PageHeader'
import { SearchBox } from '@/ui/SearchBox'
import { EmptyState, Loading } from '@/ui/states'
import { ListPicture } from './ListPicture'
import { formatCreationDate } from './looks'
import { fetchPublicStudyLists } from './service'
import type { StudyList } from './types'
import { useStudyLists } from './useStudyLists'

export default function PublicStudyListsPage() {
  const { t } = useTranslation()
  const lists = useStudyLists((options) => fetchPublicStudyLists(50, options), 'fetchPublicError')
  const [search, setSearch] = useState('')
  const term = search.trim() // phones add a space after a suggested word
  const matchingLists = term
    ? lists.rows.filter((list) =>
        matchesSearch(term, [list.title, list.description, list.user?.name]),
      )
    : lists.rows
  const total = lists.rows.length

  if (lists.isFirstLoad) return <Loading label={t('common:loading')} />
  return (
    <div className="space-y-4">
      <PageHeader
        title={t('studyLists:publicLists')}
        back={{ to: addresses.studyLists, label: t('studyLists:backToLists') }}
        className="sticky top-16 z-10 -mx-4 flex-nowrap! bg-ground px-4 py-2"
      >
        <IconButton
          icon={RefreshCw}
          iconClass={`size-5 ${lists.loading ? 'animate-spin' : ''}`}
          label={t('common:refresh')}
          onClick={lists.reload}
        />
      </PageHeader>
      <SearchBox
        className="block"
        placeholder={t('studyLists:searchPublicLists')}
        value={search}
        onChange={setSearch}
      />
      {lists.hasLoadFailed ? (
        <EmptyState title={t('studyLists:fetchPublicError')} />
      ) : (
        <p role="status" className="text-sm text-slate-600">
          {matchingLists.length === total
            ? t('studyLists:showingAllPublic', { count: total })
            : t('studyLists:showingFiltered', { filtered: matchingLists.length, total })}
        </p>
      )}
      <ul className="grid gap-3 lg:grid-cols-2">
        {matchingLists.map((list) => (
          <PublicListCard key={list.id} list={list} />
        ))}
      </ul>
      {search && !lists.hasLoadFailed && !matchingLists.length && (
        <EmptyState icon={<SearchX aria-hidden />} title={t('studyLists:noSearchResults')}>
          <p>{t('studyLists:noSearchResultsDesc', { term: search })}</p>
          <Button look="quiet" onClick={() => setSearch('')}>
            {t('studyLists:clearSearch')}
          </Button>
        </EmptyState>
      )}
      {!search && lists.isEmpty && (
        <EmptyState icon={<Globe aria-hidden />} title={t('studyLists:noPublicLists')}>
          <p>{t('studyLists:noPublicListsDesc')}</p>
          <Link to={addresses.studyLists} className={buttonClass()}>
            {t('studyLists:createYourFirst')}
          </Link>
        </EmptyState>
      )}
    </div>
  )
}

function PublicListCard({ list }: { list: StudyList }) {
  const { t } = useTranslation()
  const { slug, title, description, avatar, items_count, user, created_at } = list
  return (
    <li>
      <Link
        to={addressOf('studyList', { slug })}
        className="flex gap-3 rounded-2xl border border-line bg-white p-4 hover:bg-orange-50"
      >
        <ListPicture image={avatar} color="bg-blue-700">
          {Array.from(title ?? '')[0]?.toUpperCase()}
        </ListPicture>
        <span className="min-w-0 grow space-y-1">
          <span className="line-clamp-2 font-semibold wrap-anywhere">{title}</span>
          {description && (
            <span className="line-clamp-2 text-sm wrap-anywhere text-slate-700">{description}</span>
          )}
          <span className="flex flex-wrap items-center gap-x-3 text-sm text-slate-600">
            <span className="flex items-center gap-1">
              <List aria-hidden className="size-4" /> {items_count} {t('studyLists:items')}
            </span>
            <span className="flex items-center gap-1 wrap-anywhere sm:grow">
              <UserRound aria-hidden className="size-4 shrink-0" /> {user?.name}
            </span>
            <time dateTime={created_at ?? undefined}>{formatCreationDate(created_at)}</time>
          </span>
        </span>
      </Link>
    </li>
  )
}
