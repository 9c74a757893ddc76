/** Does the same as `Array.prototype.toSpliced`, which the oldest supported browsers lack. */
export const toSpliced = <T>(list: T[], from: number, count: number, ...entries: T[]): T[] => [
  ...list.slice(0, from),
  ...entries,
  ...list.slice(from + count),
]
