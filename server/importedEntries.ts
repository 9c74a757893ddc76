import { z } from 'zod'
import { Refusal } from './http'
import { isTrue } from './lists'

/** Creates a refusal that contains the reason in both `message` and `error`, because some pages read only `error`. */
export const fileError = (reason: string) => new Refusal(422, reason, { error: reason })

export const invalidEntry = (place: string) => fileError(`${place}: thiếu hoặc không hợp lệ`)

/** A field that can be missing or null. */
const optional = <Type extends z.ZodType>(type: Type) =>
  type.nullish().transform((value) => value ?? undefined)

export const requiredText = z.string().refine((text) => text.trim())
export const optionalText = optional(z.string())
export const optionalBoolean = optional(
  z.unknown().transform((value) => (value === '' ? undefined : isTrue(value))),
)
/** Also reads numbers that are stored as text, as in files that were made from a spreadsheet. */
export const optionalNumber = optional(
  z.union([
    z.number(),
    z.literal('').transform(() => undefined),
    z.string().transform(Number).pipe(z.number()),
  ]),
)
export const optionalEntry = <Fields extends z.ZodRawShape>(fields: Fields) =>
  optional(z.looseObject(fields))
export const entryList = <Fields extends z.ZodRawShape>(fields: Fields) =>
  optional(z.array(z.looseObject(fields))).transform((entries) => entries ?? [])

/** An entry of an import file. It can also have fields that `Fields` doesn't mention. */
export type Entry<Fields extends z.ZodRawShape> = z.output<z.ZodObject<Fields, z.core.$loose>>

/**
 * Reads an entry of an import file. If a field is missing or invalid, refuses the file and says where the error is, such
 * as "Mục 2, vocabularies 1, word". Read all entries before you store the first one: otherwise, a file with an error
 * would be partly imported.
 */
export function readEntry<Fields extends z.ZodRawShape>(
  entry: unknown,
  fields: Fields,
  place: string,
): Entry<Fields> {
  const { data, error } = z.looseObject(fields).safeParse(entry)
  if (data) return data
  const path = error!.issues[0]!.path.map((step) =>
    typeof step === 'number' ? ` ${step + 1}` : `, ${String(step)}`,
  )
  throw invalidEntry(place + path.join(''))
}
