import { listOf } from '@/api/answers'
import { useTranslation } from '@/i18n'
import { useLoaded } from '@/ui/newest'
import { toastFailure } from '@/ui/toast'
import type { Answer } from './service'
import type { StudyList } from './types'

/** The lists of a page. They stay in sight while they load anew, and when that fails. */
export function useStudyLists(load: () => Promise<Answer<StudyList[]>>, failed: string) {
  const { t } = useTranslation()
  const loaded = useLoaded(null, async () => {
    const { success, data } = await load().catch(toastFailure(t(`studyLists:${failed}`)))
    // What was in sight stays, as after any failure.
    if (!success) throw new Error('The lists were refused')
    return listOf(data)
  })
  const { data: rows = [], loading, reload } = loaded
  const isKnown = loaded.data !== undefined
  return {
    rows,
    loading,
    reload,
    isFirstLoad: loading && !isKnown,
    hasNone: isKnown && rows.length === 0,
    /** It could not be loaded, so nobody can say that there are none. */
    isUnknown: !loading && !isKnown,
  }
}
