import { type ReactNode, use } from 'react'
import type { Data } from '@/api/responses'
import { waitForSavesOf } from '@/api/runningSaves'
import { type Loaded, useLoaded } from '@/ui/useLoaded'
import { useFocusWhenLoaded } from '@/ui/Dialog'
import { IfLoadFailed } from './LoadFailure'
import { Loading } from '@/ui/states'
import type { WithId } from './editableList'
import { FormContext } from './formContext'
import { LatestRow } from './latestRow'

interface StoredRecordProps<Id extends string | number, T extends WithId> {
  id: Id
  load: (id: Id) => Promise<Data<T>>
  /** Called after a failed load, but not after automatic reloads. */
  onFailure?: (failure: unknown) => void
  /** Error text that replaces the form if the record can't be loaded. */
  errorText: string
  /** Returns the reason for a failed load, which is shown below the error text. */
  getReason?: (failure: unknown) => string | undefined
  /** Renders the form, which mounts again for each record. */
  children: (record: T) => ReactNode
}

/**
 * Loads a record before its form renders. A form without the stored values would overwrite them
 * with empty ones.
 */
export const StoredRecord = <Id extends string | number, T extends WithId>(
  props: StoredRecordProps<Id, T>,
) => <LoadedForm key={props.id} {...props} />

function LoadedForm<Id extends string | number, T extends WithId>({
  id,
  load,
  onFailure,
  errorText,
  getReason,
  children,
}: StoredRecordProps<Id, T>) {
  async function loadAfterRunningSaves() {
    await waitForSavesOf(id)
    return load(id)
  }
  const record = useLoaded(id, loadAfterRunningSaves, onFailure)
  const { data } = record
  useFocusWhenLoaded(data !== undefined)
  if (data?.data) {
    return (
      <LoadedRecord record={data.data} loaded={record}>
        {children}
      </LoadedRecord>
    )
  }
  if (!record.failure) return <Loading />
  return (
    <IfLoadFailed of={record}>
      {errorText}
      {getReason && <span className="block">{getReason(record.failure)}</span>}
    </IfLoadFailed>
  )
}

interface LoadedRecordProps<T extends WithId> {
  record: T
  /** The load that has returned the record. */
  loaded: Pick<Loaded<unknown>, 'refreshSilently' | 'waitUntilLoaded'>
  /** Renders the form. */
  children: (record: T) => ReactNode
}

/** Surrounds a form whose record has just been loaded, so that its saves don't undo what somebody else changes. */
export function LoadedRecord<T extends WithId>({ record, loaded, children }: LoadedRecordProps<T>) {
  const { refreshSilently, waitUntilLoaded } = loaded
  const outerContext = use(FormContext)
  function reload() {
    outerContext?.reload?.()
    refreshSilently()
  }
  return (
    <FormContext value={{ ...outerContext, isEdit: true, reload }}>
      <LatestRow
        record={record}
        list={{ rows: [record], refreshSilently, waitUntilLoaded }}
        wasJustLoaded
      >
        {children}
      </LatestRow>
    </FormContext>
  )
}
