/** Cuts a text that is longer than `length`, and adds "...". */
export const shorten = (text: string | null | undefined, length: number) =>
  text && text.length > length ? `${text.slice(0, length)}...` : (text ?? '')
