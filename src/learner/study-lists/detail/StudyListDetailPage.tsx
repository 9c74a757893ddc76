import { Globe, List, Lock } from 'lucide-react'
import { Link, useParams } from 'react-router'
import { addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { Button, buttonClass } from '@/ui/Button'
import { IfLoadFailed } from '@/ui/LoadFailure'
import { PageHeader } from '@/ui/PageHeader'
import { EmptyState, Loading } from '@/ui/states'
import { AddMenu } from './AddMenu'
import { ItemList } from './ItemList'
import { LearnButton } from './LearnButton'
import { ListMenu } from './ListMenu'
import { useStudyList } from './useStudyList'

export default function StudyListDetailPage() {
  const { slug = '' } = useParams()
  // The key resets the page's state when another list opens, such as a copy of this one.
  return <StudyListDetail key={slug} slug={slug} />
}

function StudyListDetail({ slug }: { slug: string }) {
  const { t } = useTranslation()
  const { list, ...loaded } = useStudyList(slug)
  if (!list) {
    if (loaded.loading) return <Loading label={t('common:loading')} />
    return (
      <EmptyState title={<h1>{t(`studyLists:${loaded.failure ? 'fetchError' : 'notFound'}`)}</h1>}>
        {loaded.failure ? <Button onClick={loaded.reload}>{t('common:refresh')}</Button> : null}
        <Link
          to={addresses.studyLists}
          className={buttonClass(loaded.failure ? 'secondary' : 'primary')}
        >
          {t('studyLists:backToLists')}
        </Link>
      </EmptyState>
    )
  }
  const page = { ...loaded, list }
  const items = list.items ?? []
  // Hide the number of items until the list has reloaded, because an import may have added some.
  const isUpToDate = !loaded.loading && !loaded.failure
  const Visibility = list.is_public ? Globe : Lock
  return (
    <div className="space-y-4">
      <PageHeader
        className="flex-nowrap!"
        title={list.title}
        back={{ to: addresses.studyLists, label: t('studyLists:backToLists') }}
        text={
          <>
            {list.description && <p>{list.description}</p>}
            <p className="mt-1 flex flex-wrap items-center gap-x-3 text-sm">
              {isUpToDate && (
                <span className="flex items-center gap-1">
                  <List aria-hidden className="size-4" /> {items.length} {t('studyLists:items')}
                </span>
              )}
              <span>
                {t('studyLists:createdBy')} {list.user?.name}
              </span>
              <Visibility
                role="img"
                aria-label={t(list.is_public ? 'studyLists:public' : 'studyLists:private')}
                className="size-4"
              />
            </p>
          </>
        }
      >
        <ListMenu {...page} />
      </PageHeader>
      <div className="flex flex-wrap gap-3 border-t border-line pt-4">
        {items.length > 0 && <LearnButton list={list} />}
        {list.can_edit && <AddMenu {...page} />}
      </div>
      <IfLoadFailed of={loaded} retryLabel={t('common:refresh')}>
        {t('studyLists:fetchError')}
      </IfLoadFailed>
      <ItemList {...page} items={items} />
    </div>
  )
}
