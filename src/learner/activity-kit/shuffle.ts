/** Returns a copy in random order. */
export function toShuffled<T>(items: readonly T[]): T[] {
  const copy = [...items]
  for (let last = copy.length - 1; last > 0; last--) {
    const target = Math.floor(Math.random() * (last + 1))
    ;[copy[last], copy[target]] = [copy[target]!, copy[last]!]
  }
  return copy
}
