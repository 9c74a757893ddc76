import { useEffect, useRef } from 'react'
import { withTimeout, mayHaveSucceeded, statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { type Answer, renewCopies } from './service'
import type { StudyList, StudyListItem } from './types'

interface Row {
  id: number
}

type Found<T> = T | false | null | undefined

interface ListAction<Args extends unknown[], T, Newest> {
  send: (...args: Args) => Promise<Answer<T>>
  /** What a failure is called, under "studyLists"; or the text itself. */
  failed: string | ((failure: unknown) => string)
  /** What the success does to the page. It is left out once the page has closed. */
  done: (data: T, ...args: Args) => void
  /** Where the change can be seen, and the list that it changes. */
  page: { look: () => Promise<Newest>; list?: StudyList | null }
  /** Finds there what was done, for an answer that got lost. It gives null where nobody can tell. */
  find: (
    newest: Newest,
    isNew: (row: Row) => boolean,
    ...args: Args
  ) => Found<T> | Promise<Found<T>>
  /** Where a second press would make it twice: what there is before the first, which is never what that has made. */
  before?: () => Row[] | null | undefined | Promise<Row[]>
  /** Whether its dialog is open. Whoever closes that and comes back means something new. */
  isOpen?: boolean
}

/** Servers may trim what they store. */
export const isSameText = (stored: string | null | undefined, sent: string | null | undefined) =>
  (stored ?? '').trim() === (sent ?? '').trim()

/** Finds a new item, whose id isn't known yet, by its texts. */
export const hasItem = (
  items: StudyListItem[] | null | undefined,
  { name, meaning }: Pick<StudyListItem, 'name' | 'meaning'>,
) => items?.some((item) => isSameText(item.name, name) && isSameText(item.meaning, meaning))

/** Whether a record has all of these values. New pictures and recordings are never known again. */
export const holds = <Fields extends object>(record: Fields, changes: Partial<Fields>) =>
  Object.entries(changes).every(
    ([name, value]) => JSON.stringify(record[name as keyof Fields]) === JSON.stringify(value),
  )

/** Tells what was sent from what is sent now. Files have no text of their own. */
const textOf = (args: unknown[]) =>
  JSON.stringify(args, (_, value: unknown) =>
    value instanceof File ? [value.name, value.size, value.lastModified] : value,
  )

/** A request that the learner starts: it runs once at a time, and a message says how it went. */
export function useListAction<Args extends unknown[], T, Newest>({
  send,
  failed,
  done,
  page,
  find,
  before,
  isOpen,
}: ListAction<Args, T, Newest>) {
  const { t } = useTranslation()
  const begin = useLatestRun()
  /** What was sent last, while nobody knows what became of it: the same once more has to look first. */
  const doubt = useRef<string>(undefined)
  /** What there was before that; none where nobody knows. */
  const known = useRef<Row[]>(undefined)
  useEffect(() => {
    doubt.current = undefined
  }, [isOpen])
  return useAction(async (...args: Args) => {
    const counts = begin()
    const sent = textOf(args)
    const end = (data: T) => {
      if (counts()) done(data, ...args)
    }
    const hasArrived = async () => {
      const newest = await withTimeout(page.look())
      if (before && !known.current) return false
      const isNew = ({ id }: Row) => !known.current?.some((row) => row.id === id)
      const found = await find(newest, isNew, ...args)
      if (found !== null) doubt.current = undefined
      if (!found) return false
      end(found)
      void renewCopies(page.list?.slug)
      return true
    }
    let isSent = false
    try {
      if (doubt.current === sent && (await hasArrived())) return
      doubt.current = undefined
      known.current = await withTimeout((async () => (await before?.()) ?? [])(), 1000).catch(
        () => undefined,
      )
      isSent = true
      const { success, message, data } = await send(...args)
      if (!success) return
      if (message) toast.success(message)
      await renewCopies(page.list?.slug)
      end(data)
    } catch (failure) {
      const isLost = isSent && mayHaveSucceeded(failure)
      if (isLost || statusOf(failure) === 404) {
        if (isLost && before) doubt.current = sent
        if (await hasArrived().catch(() => false)) return
      }
      toast.error(
        typeof failed === 'string' ? t(`studyLists:${failed}`) : failed(failure),
        doubt.current ? t('studyLists:mayBeSaved') : undefined,
      )
    }
  })
}
