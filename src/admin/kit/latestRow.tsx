import { type ReactNode, use, useEffect, useRef, useState } from 'react'
import { withTimeout } from '@/api/request'
import { useStableCallback } from '@/ui/action'
import { Notice } from '@/ui/Notice'
import type { EditableList, WithId } from './editableList'
import { waitForReload } from './listChanges'
import { FormContext, type RowLoad } from './formContext'
import { hasAddedRecord, mergeEdits } from './mergeEdits'

const missingRowText = 'Mục này không còn trong danh sách đang xem.'
const oldRowText = 'Chưa tải được phiên bản mới nhất của mục này.'
const overwriteText = 'Nếu ai đó vừa thay đổi mục này, việc lưu sẽ ghi đè thay đổi đó.'

interface LatestRowProps<Row extends WithId, EditedRow> {
  /** The record as it was when the user pressed its button. Undefined or null for a new record. */
  record: EditedRow
  list: Pick<EditableList<Row>, 'rows' | 'refreshSilently' | 'waitUntilLoaded' | 'loadNearbyRows'>
  children: (row: EditedRow) => ReactNode
}

/**
 * Reloads the list when the form of an existing row opens. A form sends all fields of its record, so
 * old values would undo what somebody else has changed since. The form opens at once with the row on
 * the page. `useRecordForm` then adopts the latest values, except in edited fields, and saves only
 * after that. `EditDialog` and `EditPlace` contain this component.
 */
export function LatestRow<Row extends WithId, EditedRow extends Row | null | undefined>({
  record,
  list,
  children,
}: LatestRowProps<Row, EditedRow>) {
  const formContext = use(FormContext)
  const [rowLoad, setRowLoad] = useState<RowLoad>({ status: record ? 'loading' : 'loaded' })
  const loadLatestRow = useStableCallback(async () => {
    setRowLoad({ status: 'loading' })
    list.refreshSilently()
    const failure = await waitForReload(list)
    setRowLoad({ status: failure ? 'failed' : 'loaded' })
  })
  useEffect(() => {
    if (record) void loadLatestRow()
    // oxlint-disable-next-line react/exhaustive-deps -- when the form opens
  }, [])

  const rowInList = record && list.rows.find(({ id }) => id === record.id)
  const [latestRow, setLatestRow] = useState(record)
  if (rowInList && rowInList !== latestRow) setLatestRow(rowInList as EditedRow)

  // Look for the row only once: later, the row may be missing because of this form's own change.
  const [check, setCheck] = useState<'pending' | 'search' | 'done'>(record ? 'pending' : 'done')
  /** Looks for the row on the neighbouring pages, in case it has only moved. */
  const searchNearbyPages = useStableCallback(async () => {
    try {
      const rows = await withTimeout(list.loadNearbyRows?.() ?? Promise.resolve([]), 15_000)
      const movedRow = rows.find(({ id }) => id === record?.id)
      if (movedRow) setLatestRow(movedRow as EditedRow)
      setCheck('done')
      setRowLoad({ status: movedRow ? 'loaded' : 'missing' })
    } catch {
      setCheck('pending')
      setRowLoad({ status: 'failed' })
    }
  })
  if (rowLoad.status === 'loaded' && check === 'pending') {
    setCheck(rowInList ? 'done' : 'search')
    if (!rowInList) setRowLoad({ status: 'loading' })
  }
  useEffect(() => {
    if (check === 'search') void searchNearbyPages()
  }, [check, searchNearbyPages])
  return (
    <FormContext value={{ ...formContext, latestRow, rowLoad, loadLatestRow }}>
      {rowLoad.status === 'missing' && (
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
 * Adopts the latest version of the row, which can arrive after the form has opened. What the user has
 * edited stays.
 *
 * Returns a function that waits for this version. If it can't be loaded, the function returns a
 * warning, but only the first time, so that the user can still save.
 */
export function useLatestRow<Values extends object>(
  initial: Values | (() => Values),
  values: Values,
  setValues: (values: Values) => void,
  editedFields: ReadonlySet<keyof Values>,
) {
  const { latestRow, rowLoad, loadLatestRow } = use(FormContext) ?? {}
  /** After a failed save, the latest version can contain the records that this form has added. */
  const hasSaved = useRef(false)
  const [adopted, setAdopted] = useState({ row: latestRow, values })
  if (adopted.row !== latestRow) {
    const latestValues = typeof initial === 'function' ? initial() : initial
    setAdopted({ row: latestRow, values: latestValues })
    const names = Object.keys(values) as (keyof Values)[]
    const newValues = { ...values }
    for (const name of names) {
      const [original, edited] = [adopted.values[name], values[name]]
      const isEdited = editedFields.has(name) || edited !== original
      const mayContainDuplicate = hasSaved.current && hasAddedRecord(original, edited)
      if (!isEdited) newValues[name] = latestValues[name]
      else if (!mayContainDuplicate)
        newValues[name] = mergeEdits(original, edited, latestValues[name])
    }
    if (names.some((name) => newValues[name] !== values[name])) setValues(newValues)
  }

  const endWaiting = useRef<(status: RowLoad['status']) => void>(null)
  // An effect, because the form must have rendered the latest values before it saves them.
  useEffect(() => {
    if (rowLoad && rowLoad.status !== 'loading') endWaiting.current?.(rowLoad.status)
  }, [rowLoad])
  const hasWarned = useRef(false)
  return async function waitForLatestRow(): Promise<string | undefined> {
    let status = rowLoad?.status ?? 'loaded'
    const canStillLoad = status === 'loading' || status === 'failed'
    if (canStillLoad && !hasWarned.current) {
      status = await new Promise((resolve) => {
        endWaiting.current = resolve
        if (status === 'failed') loadLatestRow?.()
      })
    }
    if (status !== 'loaded' && !hasWarned.current) {
      hasWarned.current = true
      const reason = status === 'missing' ? missingRowText : oldRowText
      return `${reason} ${overwriteText} Nhấn lần nữa để vẫn lưu.`
    }
    hasSaved.current = true
    return undefined
  }
}
