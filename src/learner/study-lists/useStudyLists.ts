import { toArray } from '@/api/responses'
import { useTranslation } from '@/i18n'
import { toast } from '@/ui/toast'
import type { Answer, Asked } from './service'
import type { StudyList } from './types'
import { useShown } from './useStudyListData'

/** The lists of a page. */
export function useStudyLists(
  load: (asked: Asked) => Promise<Answer<StudyList[]>>,
  failed: string,
) {
  const { t } = useTranslation()
  const { data, loading, setData, ...shown } = useShown(
    async (asked) => {
      const answer = await load(asked)
      return { ...answer, data: toArray(answer.data) }
    },
    () => toast.error(t(`studyLists:${failed}`)),
  )
  const rows = data ?? []
  const isKnown = data !== undefined
  return {
    ...shown,
    rows,
    change: (change: (rows: StudyList[]) => StudyList[]) => setData((old) => old && change(old)),
    loading,
    isFirstLoad: loading && !isKnown,
    hasNone: isKnown && rows.length === 0,
    /** It could not be loaded, so nobody can say that there are none. */
    isUnknown: !loading && !isKnown,
  }
}
