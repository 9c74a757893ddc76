/** Splits a text at any white space, such as line breaks and no-break spaces. Punctuation stays at its word. */
export const splitWords = (text: string) => text.split(/\s+/).filter(Boolean)

/**
 * Returns a word as in a dictionary: in lower case, with only its letters, digits, and inner hyphens and apostrophes.
 * The result is empty if the word has no letters or digits, such as a dash.
 */
export const plainWord = (word: string) =>
  word
    .normalize('NFC')
    .toLowerCase()
    .replace(/[‘’ʼ′]/g, "'")
    .replace(/[\u2010\u2011]/g, '-') // typographic hyphens
    .replace(/[^\p{L}\p{N}'-]/gu, '')
    .replace(/^['-]+|['-]+$/g, '')

/** Replaces all characters except white space with underscores. */
export const maskText = (text: string) => text.replace(/\S/g, '_')
