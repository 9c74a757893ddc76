/** Returns a level's name for menus and lists. */
export const levelLabel = ({ code, name }: { code?: string | null; name: string }) =>
  code ? `${code} - ${name}` : name

/** Options for requests that identify a level by its code. */
export const LEVEL_OPTIONS = [
  { value: 'A1', label: 'A1 - Beginner' },
  { value: 'A2', label: 'A2 - Elementary' },
  { value: 'B1', label: 'B1 - Intermediate' },
  { value: 'B2', label: 'B2 - Upper Intermediate' },
  { value: 'C1', label: 'C1 - Advanced' },
  { value: 'C2', label: 'C2 - Proficiency' },
]

/** Level options whose label is only the code, such as "A1". */
export const LEVEL_CODES = LEVEL_OPTIONS.map(({ value }) => ({ value, label: value }))

/** Options for requests that identify a level by its id. */
export const LEVEL_ID_OPTIONS = LEVEL_OPTIONS.map(({ value }, i) => ({
  value: String(i + 1),
  label: value,
}))
