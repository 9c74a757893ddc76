/*
 * Wraps a fetch function for study lists in the state a page needs: the rows, an updater and flags
 * that tell loading, empty and failed apart.
 */
import { toArray } from '@/api/responses'
import { useTranslation } from '@/i18n'
import { toast } from '@/ui/toast'
import type { StudyListResponse, FetchOptions } from './service'
import type { StudyList } from './types'
import { useStudyListData } from './useStudyListData'

export function useStudyLists(
  fetchLists: (options: FetchOptions) => Promise<StudyListResponse<StudyList[]>>,
  errorKey: string,
) {
  const { t } = useTranslation()
  const { data, loading, setData, ...loaded } = useStudyListData(
    async (options) => {
      const response = await fetchLists(options)
      // The spread keeps `success`, which `useStudyListData` checks before it accepts the data.
      return { ...response, data: toArray(response.data) }
    },
    // After a failed first load, the page shows the error in place of the lists.
    (_, hasLists) => hasLists && toast.error(t(`studyLists:${errorKey}`)),
  )
  const rows = data ?? []
  const hasData = data !== undefined
  return {
    ...loaded,
    rows,
    // Before the first successful load, there is nothing to change, so `undefined` stays and
    // `hasData` remains false.
    updateRows: (change: (rows: StudyList[]) => StudyList[]) =>
      setData((old) => old && change(old)),
    loading,
    isFirstLoad: loading && !hasData,
    isEmpty: hasData && rows.length === 0,
    hasLoadFailed: !loading && !hasData,
  }
}
