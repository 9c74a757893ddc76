import { useEffect, useRef } from 'react'
import { withTimeout, mayHaveSucceeded, statusOf } from '@/api/request'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { type StudyListResponse, refreshCachedStudyLists } from './service'
import type { StudyList, StudyListItem } from './types'

interface Row {
  id: number
}

type SavedResult<T> = T | false | undefined | 'unknown'

interface ListAction<Args extends unknown[], T, Newest> {
  send: (...args: Args) => Promise<StudyListResponse<T>>
  /** A text key in "studyLists.json", or a function that returns the message. */
  failureMessage: string | ((failure: unknown) => string)
  /** Updates the page. It isn't called if the page has closed meanwhile. */
  onSuccess: (data: T, ...args: Args) => void
  /** `refetch` reloads the data that the action changes. `list` is set if the action changes an existing list. */
  page: { refetch: () => Promise<Newest>; list?: StudyList | null }
  /**
   * Looks for the change in the reloaded data after a lost response. Returns the data for `onSuccess`, false if the
   * server hasn't saved the change, or "unknown" if the reloaded data doesn't show whether it has.
   */
  checkIfSavedAfterFailure: (
    newest: Newest,
    isNewRow: (row: Row) => boolean,
    ...args: Args
  ) => SavedResult<T> | Promise<SavedResult<T>>
  /**
   * Required if sending the request twice would create two records. Returns the rows that exist before the request,
   * so that `checkIfSavedAfterFailure` doesn't mistake one of them for the new record.
   */
  getRowsBeforeRequest?: () => Row[] | null | undefined | Promise<Row[]>
  /**
   * After a lost response, sending the same values again counts as a retry. If this value has changed in the meantime,
   * for example because the dialog was closed, it counts as a new request.
   */
  retryResetKey?: boolean
}

/** Ignores spaces at both ends, because the server may trim texts. */
export const isSameText = (stored: string | null | undefined, sent: string | null | undefined) =>
  (stored ?? '').trim() === (sent ?? '').trim()

/** Compares texts, because the id of a new item isn't known yet. */
export const hasItem = (
  items: StudyListItem[] | null | undefined,
  { name, meaning }: Pick<StudyListItem, 'name' | 'meaning'>,
) => items?.some((item) => isSameText(item.name, name) && isSameText(item.meaning, meaning))

/**
 * Returns whether the record already has the changed values. New pictures and recordings never match, because the
 * server returns a URL in place of their content.
 */
export const hasValues = <Fields extends object>(record: Fields, changes: Partial<Fields>) =>
  Object.entries(changes).every(
    ([name, value]) => JSON.stringify(record[name as keyof Fields]) === JSON.stringify(value),
  )

/** Returns a text that identifies a request. Files are represented by their name, size and date. */
const serializeArguments = (args: unknown[]) =>
  JSON.stringify(args, (_, value: unknown) =>
    value instanceof File ? [value.name, value.size, value.lastModified] : value,
  )

/**
 * Returns a function that sends a request and shows a toast about its result. If the response was lost, it checks
 * whether the server has saved the change.
 */
export function useListAction<Args extends unknown[], T, Newest>({
  send,
  failureMessage,
  onSuccess,
  page,
  checkIfSavedAfterFailure,
  getRowsBeforeRequest,
  retryResetKey,
}: ListAction<Args, T, Newest>) {
  const { t } = useTranslation()
  const startRun = useLatestRunCheck()
  /** The last request, if its response was lost. Before a retry, the hook checks whether the server has saved it. */
  const unconfirmedRequest = useRef<string>(undefined)
  /** The rows that existed before the last request. Undefined if they couldn't be loaded. */
  const rowsBefore = useRef<Row[]>(undefined)
  useEffect(() => {
    unconfirmedRequest.current = undefined
  }, [retryResetKey])
  return useAction(async (...args: Args) => {
    const isLatestRun = startRun()
    const thisRequest = serializeArguments(args)
    const applyResult = (data: T) => {
      if (isLatestRun()) onSuccess(data, ...args)
    }
    const checkForResult = async () => {
      const newestData = await withTimeout(page.refetch())
      if (getRowsBeforeRequest && !rowsBefore.current) return false
      const isNewRow = ({ id }: Row) => !rowsBefore.current?.some((row) => row.id === id)
      const result = await checkIfSavedAfterFailure(newestData, isNewRow, ...args)
      if (result === 'unknown') return false
      unconfirmedRequest.current = undefined
      if (!result) return false
      applyResult(result)
      void refreshCachedStudyLists(page.list?.slug)
      return true
    }
    let isSent = false
    try {
      if (unconfirmedRequest.current === thisRequest && (await checkForResult())) return
      unconfirmedRequest.current = undefined
      rowsBefore.current = await withTimeout(
        (async () => (await getRowsBeforeRequest?.()) ?? [])(),
        1000,
      ).catch(() => undefined)
      isSent = true
      const { success, message, data } = await send(...args)
      if (!success) return
      if (message) toast.success(message)
      await refreshCachedStudyLists(page.list?.slug)
      applyResult(data)
    } catch (failure) {
      const isResponseLost = isSent && mayHaveSucceeded(failure)
      // A 404 can mean that another device has already made the same change, such as a deletion.
      if (isResponseLost || statusOf(failure) === 404) {
        if (isResponseLost && getRowsBeforeRequest) unconfirmedRequest.current = thisRequest
        if (await checkForResult().catch(() => false)) return
      }
      toast.error(
        typeof failureMessage === 'string'
          ? t(`studyLists:${failureMessage}`)
          : failureMessage(failure),
        unconfirmedRequest.current ? t('studyLists:mayBeSaved') : undefined,
      )
    }
  })
}
