import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { toast } from '@/ui/toast'
import { type Asked, fetchStudyList } from '../service'
import type { StudyList } from '../types'
import { useShown } from '../useStudyListData'

/** The list of the page, which stays with all that is open above it. */
export function useStudyList(slug: string) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const load = (asked: Asked) =>
    fetchStudyList(slug, asked).catch((failure: unknown) => {
      // Another device has deleted it meanwhile.
      if (asked.requireFresh && statusOf(failure) === 404) return { success: true, data: null }
      throw failure
    })
  const { data, setData, ...shown } = useShown(load, (isShown) => {
    toast.error(t('studyLists:fetchError'))
    if (!isShown) void navigate(addresses.studyLists, { replace: true })
  })
  return {
    ...shown,
    list: data,
    /** Changes what is shown: what the server has accepted shows at once, also when it can't be loaded again. */
    change: (fields: (list: StudyList) => Partial<StudyList>) =>
      setData((list) => list && { ...list, ...fields(list) }),
  }
}

/** What the parts of the page work on. */
export interface OpenList extends Pick<
  ReturnType<typeof useStudyList>,
  'reload' | 'refreshSilently' | 'ask' | 'look' | 'change'
> {
  list: StudyList
}
