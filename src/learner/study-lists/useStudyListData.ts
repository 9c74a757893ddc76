import { useRef } from 'react'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useLoaded } from '@/ui/useLoaded'
import type { StudyListResponse, FetchOptions } from './service'

const silentRefusal = new Error('The server has refused to send the data')

/**
 * Loads the data of a page, and reloads when the app becomes visible again, because learners also edit their lists
 * on other devices. The old data stays visible during a reload and after a failed one.
 */
export function useStudyListData<T>(
  fetchData: (options: FetchOptions) => Promise<StudyListResponse<T>>,
  onFailure: (failure: unknown, hasData: boolean) => void,
) {
  const hasData = useRef(false)
  const load = async () => {
    const isReload = hasData.current
    const { success, data } = await fetchData({ requireFresh: isReload })
    if (!success) throw silentRefusal
    hasData.current = true
    return data
  }
  // If the server responds with `success: false`, the page shows no error.
  const loaded = useLoaded(null, load, (failure) => {
    if (failure !== silentRefusal) onFailure(failure, hasData.current)
  })
  useOnAppReturn(loaded.refreshUnlessLoading)
  return {
    ...loaded,
    failure: loaded.failure === silentRefusal ? undefined : loaded.failure,
    /** Returns the newest data without showing it. */
    fetchWithoutShowing: load,
    /** Returns the newest data and shows it. */
    async refetch() {
      const data = await load()
      loaded.setData(data)
      return data
    },
  }
}
