import { useRef } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { useLoaded } from '@/ui/newest'
import { toast } from '@/ui/toast'
import { fetchStudyList } from '../service'
import type { StudyList } from '../types'

/** The list of the page. It stays in sight while it loads anew, with all that is open above it. */
export function useStudyList(slug: string) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const isShown = useRef(false)
  const loaded = useLoaded(slug, async () => {
    const { success, data } = await fetchStudyList(slug).catch((failure: unknown) => {
      toast.error(t('studyLists:fetchError'))
      if (!isShown.current) void navigate(addresses.studyLists, { replace: true })
      throw failure
    })
    if (!success) throw new Error('The list was refused')
    isShown.current = true
    return data
  })
  return {
    list: loaded.data,
    loading: loaded.loading,
    reload: loaded.reload,
    change: (fields: (list: StudyList) => Partial<StudyList>) =>
      loaded.setData((list) => list && { ...list, ...fields(list) }),
  }
}

/** What the parts of the page work on. */
export interface OpenList {
  list: StudyList
  reload: () => void
  /** Changes what is shown, where the server has accepted it already. */
  change: ReturnType<typeof useStudyList>['change']
}
