export type FormValue = string | number | boolean | Blob | null | undefined

/** A multipart body of the pairs in their order; absent and null values are left out. */
export function toFormData(pairs: Iterable<readonly [name: string, value: FormValue]>): FormData {
  const form = new FormData()
  for (const [name, value] of pairs) {
    if (value != null) form.append(name, value instanceof Blob ? value : String(value))
  }
  return form
}
