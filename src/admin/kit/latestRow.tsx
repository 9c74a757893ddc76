import { type ReactNode, type RefObject, use, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { withTimeout } from '@/api/request'
import { waitForSavesOf } from '@/api/runningSaves'
import { useStableCallback } from '@/ui/action'
import { Notice } from '@/ui/Notice'
import type { EditableList, WithId } from './editableList'
import { FormContext } from './formContext'
import { hasAddedRecord, mergeEdits } from './mergeEdits'

const missingRowText = 'Mục này không còn trong danh sách đang xem, có thể đã bị xóa.'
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
  /** Whether the record was loaded for this form. The form then doesn't load it again when it opens. */
  wasJustLoaded?: boolean
  children: (row: EditedRow) => ReactNode
}

/**
 * Keeps an open form up to date. A form sends all fields of its record, so a save with old values would undo
 * what somebody else has changed. The form therefore opens with the row from the list, and gets the latest
 * version as soon as it has loaded. `useRecordForm` starts this load, and loads the row again before each save.
 *
 * `EditDialog`, `EditPlace` and `StoredRecord` contain this component.
 */
export function LatestRow<Row extends WithId, EditedRow extends Row | null | undefined>({
  record,
  list,
  wasJustLoaded = false,
  children,
}: LatestRowProps<Row, EditedRow>) {
  const formContext = use(FormContext)
  const [latestRow, setLatestRow] = useState(record)
  const rowInList = record && list.rows.find(({ id }) => id === record.id)
  if (rowInList && rowInList !== latestRow) setLatestRow(rowInList as EditedRow)

  const [isMissing, setIsMissing] = useState(false)
  const renderedList = useRef(list)
  renderedList.current = list
  const hasLoaded = useRef(wasJustLoaded)
  async function load(id: number) {
    const row = await fetchLatestRow(renderedList, id)
    setIsMissing(!row && !hasLoaded.current) // later, the warning before a save says so
    if (!row) return missingRowText
    hasLoaded.current = true
    // Render the row now, because a save may be waiting for its values.
    flushSync(() => setLatestRow(row as EditedRow))
    return undefined
  }
  const loadLatestRow = useStableCallback(async () => {
    if (!record) return undefined
    await waitForSavesOf(record.id)
    try {
      return await withTimeout(load(record.id))
    } catch {
      // A list that doesn't load must not hold up a save if the form has loaded the row before.
      return hasLoaded.current ? undefined : oldRowText
    }
  })
  return (
    <FormContext value={{ ...formContext, latestRow, loadLatestRow, wasJustLoaded }}>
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
 * The form must call the returned functions before and after a save.
 */
export function useLatestRow<Values extends object>(
  initial: Values | (() => Values),
  values: Values,
  setValues: (values: Values) => void,
  editedFields: Set<keyof Values>,
) {
  const { latestRow, loadLatestRow, wasJustLoaded } = use(FormContext) ?? {}
  useEffect(() => {
    if (!wasJustLoaded) void loadLatestRow?.()
  }, [loadLatestRow, wasJustLoaded])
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

  /** The problem that the last warning named. */
  const warnedProblem = useRef<string>(undefined)
  /** Whether the next press confirms a warning. */
  const isConfirming = useRef(false)
  return {
    /**
     * Loads and adopts the latest version again. If there is none, the promise resolves to a warning. The next
     * press then confirms the save without another load. Later saves load the row again, but the same warning
     * doesn't come back.
     */
    async adoptLatestRow(): Promise<string | undefined> {
      const problem = isConfirming.current ? undefined : await loadLatestRow?.()
      isConfirming.current = problem !== undefined && problem !== warnedProblem.current
      if (isConfirming.current) {
        warnedProblem.current = problem
        return `${problem} ${overwriteText} Nhấn lần nữa để vẫn lưu.`
      }
      wasSent.current = true
      return undefined
    },
    /** The form may stay open after a save. Only what the user changes from then on counts as edited. */
    noteSavedValues(savedValues: Values) {
      wasSent.current = false
      editedFields.clear()
      setAdopted(({ row }) => ({ row, values: savedValues }))
    },
  }
}
