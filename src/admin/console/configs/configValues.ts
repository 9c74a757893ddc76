/** Settings are often stored as text, where "false" and "0" mean what they say. */
export const isOn = (value: unknown) => Boolean(value) && value !== 'false' && value !== '0'

/** A value as one edits it. Objects and lists are laid out. */
export const textOf = (value: unknown) =>
  typeof value === 'object' && value !== null ? JSON.stringify(value, null, 2) : String(value ?? '')

/** What a text means as JSON, or the text itself while it means nothing. */
export function typedValue(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
