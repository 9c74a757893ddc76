/** What a level is called where one is chosen or shown. */
export const levelLabel = ({ code, name }: { code?: string | null; name: string }) =>
  code ? `${code} - ${name}` : name

/** The levels by their codes, for requests that name one so. */
export const LEVEL_OPTIONS = [
  { value: 'A1', label: 'A1 - Beginner' },
  { value: 'A2', label: 'A2 - Elementary' },
  { value: 'B1', label: 'B1 - Intermediate' },
  { value: 'B2', label: 'B2 - Upper Intermediate' },
  { value: 'C1', label: 'C1 - Advanced' },
  { value: 'C2', label: 'C2 - Proficiency' },
]

/** The same without their names. */
export const LEVEL_CODES = LEVEL_OPTIONS.map(({ value }) => ({ value, label: value }))

/** The same by their ids, for lists that ask for those. */
export const LEVEL_ID_OPTIONS = LEVEL_OPTIONS.map(({ value }, i) => ({
  value: String(i + 1),
  label: value,
}))
