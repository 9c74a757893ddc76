import { type Body, Refusal } from './http'
import { isTrue } from './lists'

/** Creates a refusal that contains the reason in both `message` and `error`, because some pages read only `error`. */
export const fileError = (reason: string) => new Refusal(422, reason, { error: reason })

export const invalidEntry = (place: string) => fileError(`${place}: thiếu hoặc không hợp lệ`)

/** The type that each rule gives a field. */
interface FieldTypes {
  /** A text that must not be missing or empty. All other fields are optional. */
  required: string
  string: string | undefined
  number: number | undefined
  boolean: boolean | undefined
}

/** The rules for the fields of an entry in an import file. A field can also contain an entry, or a list of entries. */
export interface EntryRules {
  [field: string]: keyof FieldTypes | EntryRules | readonly [EntryRules]
}

/** An entry that follows the rules. It can also have fields that the rules don't mention. */
export type Entry<Rules extends EntryRules> = { [Name in keyof Rules]: Value<Rules[Name]> }
type Value<Rule> = Rule extends keyof FieldTypes
  ? FieldTypes[Rule]
  : Rule extends readonly [infer Rules extends EntryRules]
    ? Entry<Rules>[]
    : Rule extends EntryRules
      ? Entry<Rule> | undefined
      : never

/** Also reads numbers that are stored as text, as in files that were made from a spreadsheet. */
function readNumber(value: unknown, place: string) {
  if (value === '') return undefined
  const number = typeof value === 'string' ? Number(value) : value
  if (!Number.isFinite(number)) throw invalidEntry(place)
  return number
}

function readValue(value: unknown, rule: EntryRules[string], place: string): unknown {
  if (Array.isArray(rule)) {
    const entries = value ?? []
    if (!Array.isArray(entries)) throw invalidEntry(place)
    return entries.map((entry, i) => readEntry(entry, rule[0], `${place} ${i + 1}`))
  }
  if (value == null && rule !== 'required') return undefined
  if (typeof rule === 'object') return readEntry(value, rule as EntryRules, place)
  if (rule === 'boolean') return isTrue(value)
  if (rule === 'number') return readNumber(value, place)
  if (typeof value !== 'string' || (rule === 'required' && !value.trim())) throw invalidEntry(place)
  return value
}

/**
 * Reads an entry of an import file. If a field doesn't follow its rule, refuses the file and says where the error is,
 * such as "Mục 2, vocabularies 1, word". Read all entries before you store the first one: otherwise, a file with an
 * error would be partly imported.
 */
export function readEntry<const Rules extends EntryRules>(
  entry: unknown,
  rules: Rules,
  place: string,
): Entry<Rules> {
  if (typeof entry !== 'object' || !entry || Array.isArray(entry)) throw invalidEntry(place)
  const fields = Object.entries(rules).map(([name, rule]) => [
    name,
    readValue((entry as Body)[name], rule, `${place}, ${name}`),
  ])
  return { ...entry, ...Object.fromEntries(fields) }
}
