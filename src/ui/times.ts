/** Writes times of the server's. What is missing or names no time reads as `none`. */
export const timeFormat =
  <Text>(write: (time: Date) => Text, none: Text) =>
  (time: string | null | undefined): Text => {
    const date = new Date(time ?? '')
    return Number.isNaN(date.getTime()) ? none : write(date)
  }
