import { type ReactNode, type RefObject, use, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { waitForSavesOf } from '@/api/runningSaves'
import { useStableCallback } from '@/ui/action'
import { Notice } from '@/ui/Notice'
import type { EditableList, WithId } from './editableList'
import { FormContext } from './formContext'
import { hasAddedRecord, mergeEdits } from './mergeEdits'

const missingRowText = 'Mục này không còn trong danh sách đang xem.'
const oldRowText = 'Chưa tải được phiên bản mới nhất của mục này.'
const overwriteText = 'Nếu ai đó vừa thay đổi mục này, việc lưu sẽ ghi đè thay đổi đó.'

type ListWithRow<Row> = Pick<
  EditableList<Row>,
  'rows' | 'refreshSilently' | 'waitUntilLoaded' | 'loadNearbyRows'
>

/**
 * Reloads the list and returns the latest version of a row. Returns undefined if the row was deleted or
 * doesn't match the list's filters any more.
 */
async function fetchLatestRow<Row extends WithId>(list: RefObject<ListWithRow<Row>>, id: number) {
  const isSameRow = (row: Row) => row.id === id
  await waitForSavesOf(id)
  list.current.refreshSilently()
  const failure = await list.current.waitUntilLoaded()
  if (failure) throw failure
  const rowInList = list.current.rows.find(isSameRow)
  if (rowInList) return rowInList
  const nearbyRows = await list.current.loadNearbyRows?.() // the row may have moved to the next page
  return nearbyRows?.find(isSameRow)
}

interface LatestRowProps<Row extends WithId, EditedRow> {
  /** The record as it was when the user pressed its button. Undefined or null for a new record. */
  record: EditedRow
  list: ListWithRow<Row>
  children: (row: EditedRow) => ReactNode
}

/**
 * Keeps an open form up to date. A form sends all fields of its record, so a save with old values would undo
 * what somebody else has changed. The form therefore opens with the row from the list, and gets the latest
 * version as soon as it has loaded. `useRecordForm` starts this load, and waits for it before a save.
 *
 * `EditDialog` and `EditPlace` contain this component.
 */
export function LatestRow<Row extends WithId, EditedRow extends Row | null | undefined>({
  record,
  list,
  children,
}: LatestRowProps<Row, EditedRow>) {
  const formContext = use(FormContext)
  const [latestRow, setLatestRow] = useState(record)
  const rowInList = record && list.rows.find(({ id }) => id === record.id)
  if (rowInList && rowInList !== latestRow) setLatestRow(rowInList as EditedRow)

  const [isMissing, setIsMissing] = useState(false)
  const renderedList = useRef(list)
  renderedList.current = list
  const lastLoad = useRef<Promise<string | undefined>>(undefined)
  async function load(id: number) {
    try {
      const row = await fetchLatestRow(renderedList, id)
      // Render the row now, because a save may be waiting for its values.
      if (row) flushSync(() => setLatestRow(row as EditedRow))
      else setIsMissing(true)
      return row ? undefined : missingRowText
    } catch {
      lastLoad.current = undefined // the next call tries again
      return oldRowText
    }
  }
  const loadLatestRow = useStableCallback(async () => {
    if (record) lastLoad.current ??= load(record.id)
    return lastLoad.current
  })
  return (
    <FormContext value={{ ...formContext, latestRow, loadLatestRow }}>
      {isMissing && !rowInList && (
        <div className="mb-4">
          <Notice kind="info">
            {missingRowText} {overwriteText}
          </Notice>
        </div>
      )}
      {children(latestRow)}
    </FormContext>
  )
}

/**
 * Loads the latest version of the row when the form opens, and adopts it. What the user has edited stays.
 *
 * Returns a function that waits for this version. If there is none, the function returns a warning, but
 * only the first time, so that the user can still save.
 */
export function useLatestRow<Values extends object>(
  initial: Values | (() => Values),
  values: Values,
  setValues: (values: Values) => void,
  editedFields: ReadonlySet<keyof Values>,
) {
  const { latestRow, loadLatestRow } = use(FormContext) ?? {}
  useEffect(() => void loadLatestRow?.(), [loadLatestRow])
  /** After a failed save, the latest version can contain the records that this form has added. */
  const wasSent = useRef(false)
  const [adopted, setAdopted] = useState({ row: latestRow, values })
  if (adopted.row !== latestRow) {
    const latestValues = typeof initial === 'function' ? initial() : initial
    setAdopted({ row: latestRow, values: latestValues })
    const names = Object.keys(values) as (keyof Values)[]
    const newValues = { ...values }
    for (const name of names) {
      const [original, edited] = [adopted.values[name], values[name]]
      const isEdited = editedFields.has(name) || edited !== original
      const mayContainDuplicate = wasSent.current && hasAddedRecord(original, edited)
      if (!isEdited) newValues[name] = latestValues[name]
      else if (!mayContainDuplicate)
        newValues[name] = mergeEdits(original, edited, latestValues[name])
    }
    if (names.some((name) => newValues[name] !== values[name])) setValues(newValues)
  }

  const hasWarned = useRef(false)
  return async function waitForLatestRow(): Promise<string | undefined> {
    const problem = hasWarned.current ? undefined : await loadLatestRow?.()
    if (problem) {
      hasWarned.current = true
      return `${problem} ${overwriteText} Nhấn lần nữa để vẫn lưu.`
    }
    wasSent.current = true
    return undefined
  }
}
