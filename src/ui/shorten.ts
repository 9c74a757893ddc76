/** The whole text, or its beginning where it is longer than this. */
export const shorten = (text: string | null | undefined, length: number) =>
  text && text.length > length ? `${text.slice(0, length)}...` : (text ?? '')
