import { type ReactNode, use } from 'react'
import type { Data } from '@/api/responses'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { FormFrame } from './useRecordForm'

interface StoredRecordProps<Id extends string | number, T> {
  id: Id
  load: (id: Id) => Promise<Data<T>>
  /** Stands in the form's place when the record can't be loaded. */
  failed: string
  /** The form. It starts afresh with each record. */
  children: (record: T) => ReactNode
}

/** For forms that load their record: without its own values they would write blanks over them. */
export const StoredRecord = <Id extends string | number, T>(props: StoredRecordProps<Id, T>) => (
  <Loaded key={props.id} {...props} />
)

function Loaded<Id extends string | number, T>({
  id,
  load,
  failed,
  children,
}: StoredRecordProps<Id, T>) {
  const { data, loading } = useLoaded(id, load)
  const frame = use(FormFrame)
  if (data?.data)
    return <FormFrame value={{ ...frame, isEdit: true }}>{children(data.data)}</FormFrame>
  return loading ? <Loading /> : <Notice kind="error">{failed}</Notice>
}
