import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { useNewest } from '@/ui/newest'
import { toast } from '@/ui/toast'
import type { Answer } from './service'

interface ListAction<Args extends unknown[], T> {
  send: (...args: Args) => Promise<Answer<T>>
  /** What a failure is called, under "studyLists"; or the text itself. */
  failed: string | ((failure: unknown) => string)
  /** What the success does to the page. It is left out once the page has closed. */
  done: (data: T, ...args: Args) => void
}

/** A request that the learner starts: it runs once at a time, and a message says how it went. */
export function useListAction<Args extends unknown[], T>({
  send,
  failed,
  done,
}: ListAction<Args, T>) {
  const { t } = useTranslation()
  const begin = useNewest()
  return useAction(async (...args: Args) => {
    const counts = begin()
    try {
      const { success, message, data } = await send(...args)
      if (!success) return
      if (message) toast.success(message)
      if (counts()) done(data, ...args)
    } catch (failure) {
      toast.error(typeof failed === 'string' ? t(`studyLists:${failed}`) : failed(failure))
    }
  })
}
