/** Returns false for the texts "false" and "0", too: settings are often stored as text. */
export const isSwitchedOn = (value: unknown) => Boolean(value) && value !== 'false' && value !== '0'

/** Converts a value to text for editing. Objects and lists become formatted JSON. */
export const toText = (value: unknown) =>
  typeof value === 'object' && value !== null ? JSON.stringify(value, null, 2) : String(value ?? '')

/** Parses a text as JSON, or returns the text itself if it isn't valid JSON. */
export function parseJsonOrText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}
