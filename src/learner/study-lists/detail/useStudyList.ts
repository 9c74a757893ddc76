import { addresses } from '@/addresses'
import { statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { useNavigateIfOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { type FetchOptions, fetchStudyList } from '../service'
import type { StudyList } from '../types'
import { useStudyListData } from '../useStudyListData'

export function useStudyList(slug: string) {
  const { t } = useTranslation()
  const navigate = useNavigateIfOpen()
  const fetchList = (options: FetchOptions) =>
    fetchStudyList(slug, options).catch((failure: unknown) => {
      const isReload = options.requireFresh
      const wasDeletedMeanwhile = isReload && statusOf(failure) === 404
      if (wasDeletedMeanwhile) return { success: true, data: null } // the page shows "not found"
      throw failure
    })
  const { data, setData, ...loaded } = useStudyListData(fetchList, (failure, hasData) => {
    // The page stays open and shows the error: without a network, no other page would load either.
    if (hasData || statusOf(failure) === undefined) return
    toast.error(t('studyLists:fetchError'))
    navigate(addresses.studyLists, { replace: true })
  })
  return {
    ...loaded,
    list: data,
    /** Shows a saved change at once, even if the list can't be reloaded. */
    updateList: (getChanges: (list: StudyList) => Partial<StudyList>) =>
      setData((list) => list && { ...list, ...getChanges(list) }),
  }
}

/** The loaded list with the functions that reload and update it. */
export interface StudyListPageState extends Pick<
  ReturnType<typeof useStudyList>,
  | 'loading'
  | 'failure'
  | 'reload'
  | 'refreshSilently'
  | 'fetchWithoutShowing'
  | 'refetch'
  | 'updateList'
> {
  list: StudyList
}
