/** The list with other entries in place of some. Browsers from before 2023 have no `toSpliced`. */
export const toSpliced = <T>(list: T[], from: number, count: number, ...entries: T[]): T[] => [
  ...list.slice(0, from),
  ...entries,
  ...list.slice(from + count),
]
