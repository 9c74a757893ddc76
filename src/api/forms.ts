export type FormValue = string | number | boolean | Blob | null | undefined

/** A multipart body of the pairs in their order; absent and null values are left out. */
export function toFormData(pairs: Iterable<readonly [name: string, value: FormValue]>): FormData {
  const form = new FormData()
  for (const [name, value] of pairs) {
    if (value != null) form.append(name, value instanceof Blob ? value : String(value))
  }
  return form
}

/** The fields of a record with its nested lists and records: `items[0][id]`. */
function flattenFields(value: unknown, name = ''): [string, FormValue][] {
  if (value === null) return [[name, '']]
  if (typeof value !== 'object' || value instanceof Blob) return [[name, value as FormValue]]
  return Object.entries(value).flatMap(([key, item]) =>
    flattenFields(item, name ? `${name}[${key}]` : key),
  )
}

export const recordToFormData = (record: unknown) => toFormData(flattenFields(record))
