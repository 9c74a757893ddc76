import { useRef } from 'react'
import { mayHaveArrived, statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { useNewest } from '@/ui/newest'
import { toast } from '@/ui/toast'
import { type Answer, renewCopies } from './service'
import type { StudyList } from './types'

interface ListAction<Args extends unknown[], T, Newest> {
  send: (...args: Args) => Promise<Answer<T>>
  /** What a failure is called, under "studyLists"; or the text itself. */
  failed: string | ((failure: unknown) => string)
  /** What the success does to the page. It is left out once the page has closed. */
  done: (data: T, ...args: Args) => void
  /** Where the change can be seen, and the list that it changes. */
  page: { look: () => Promise<Newest>; list?: StudyList | null }
  /** Finds there what was done, for an answer that got lost: sent again, it would be done twice. */
  find: (newest: Newest, ...args: Args) => T | false | undefined
}

/** Servers may trim what they store. */
export const isSameText = (stored: string | null | undefined, sent: string) =>
  (stored ?? '').trim() === sent.trim()

/** Whether a record has all of these values. New pictures and recordings are never known again. */
export const holds = <Fields extends object>(record: Fields, changes: Partial<Fields>) =>
  Object.entries(changes).every(
    ([name, value]) => JSON.stringify(record[name as keyof Fields]) === JSON.stringify(value),
  )

const failedLooks = new WeakSet<object>()

/** Marks what only looks: when that fails, nothing has been sent that could have been saved. */
export const looking = <T>(answer: Promise<T>) =>
  answer.catch((failure: object) => {
    failedLooks.add(failure)
    throw failure
  })

/** A request that the learner starts: it runs once at a time, and a message says how it went. */
export function useListAction<Args extends unknown[], T, Newest>({
  send,
  failed,
  done,
  page,
  find,
}: ListAction<Args, T, Newest>) {
  const { t } = useTranslation()
  const begin = useNewest()
  /** Nobody knows what became of the last press, so the next one has to look first. */
  const isUnsure = useRef(false)
  return useAction(async (...args: Args) => {
    const counts = begin()
    const end = (data: T) => {
      if (counts()) done(data, ...args)
    }
    const hasArrived = async () => {
      const found = find(await page.look(), ...args)
      isUnsure.current = false
      if (!found) return false
      end(found)
      void renewCopies(page.list?.slug)
      return true
    }
    try {
      if (isUnsure.current && (await hasArrived())) return
      const { success, message, data } = await send(...args)
      if (!success) return
      if (message) toast.success(message)
      await renewCopies(page.list?.slug)
      end(data)
    } catch (failure) {
      const isLost = mayHaveArrived(failure) && !failedLooks.has(failure as object)
      if (!isUnsure.current && (isLost || statusOf(failure) === 404)) {
        isUnsure.current = isLost
        if (await hasArrived().catch(() => false)) return
      }
      toast.error(
        typeof failed === 'string' ? t(`studyLists:${failed}`) : failed(failure),
        isUnsure.current ? t('studyLists:mayBeSaved') : undefined,
      )
    }
  })
}
