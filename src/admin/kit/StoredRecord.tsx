import { type ReactNode, use } from 'react'
import type { Data } from '@/api/responses'
import { waitForSavesOf } from '@/api/runningSaves'
import { useLoaded } from '@/ui/useLoaded'
import { useFocusWhenLoaded } from '@/ui/Dialog'
import { IfLoadFailed } from './LoadFailure'
import { Loading } from '@/ui/states'
import { FormContext } from './formContext'

interface StoredRecordProps<Id extends string | number, T> {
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
export const StoredRecord = <Id extends string | number, T>(props: StoredRecordProps<Id, T>) => (
  <LoadedForm key={props.id} {...props} />
)

function LoadedForm<Id extends string | number, T>({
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
  const outerContext = use(FormContext)
  useFocusWhenLoaded(data !== undefined)
  if (data?.data) {
    // The form must not adopt the row of a surrounding `LatestRow`, which is older than the loaded record.
    const ownRecord = { isEdit: true, latestRow: undefined, loadLatestRow: undefined }
    return (
      <FormContext value={{ ...outerContext, ...ownRecord }}>{children(data.data)}</FormContext>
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
