/** Does the same as `Array.prototype.toSpliced`, which browsers from before 2023 don't support. */
export const toSpliced = <T>(list: T[], from: number, count: number, ...entries: T[]): T[] => [
  ...list.slice(0, from),
  ...entries,
  ...list.slice(from + count),
]
