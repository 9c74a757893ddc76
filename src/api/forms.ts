export type FormValue = string | number | boolean | Blob | null | undefined

/** Creates a multipart body. Values that are null or undefined are left out. */
export function toFormData(pairs: Iterable<readonly [name: string, value: FormValue]>): FormData {
  const form = new FormData()
  for (const [name, value] of pairs) {
    if (value != null) form.append(name, value instanceof Blob ? value : String(value))
  }
  return form
}

/**
 * Returns the fields of a record. Fields of nested lists and records get names such as
 * `items[0][id]`.
 */
function flattenFields(value: unknown, name = ''): [string, FormValue][] {
  if (value === null) return [[name, '']]
  if (typeof value !== 'object' || value instanceof Blob) return [[name, value as FormValue]]
  return Object.entries(value).flatMap(([key, item]) =>
    flattenFields(item, name ? `${name}[${key}]` : key),
  )
}

export const recordToFormData = (record: unknown) => toFormData(flattenFields(record))
