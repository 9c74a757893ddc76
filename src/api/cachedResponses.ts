/** For want of a network the service worker gives answers that it kept, and marks them with this header. */
export const cachedResponseHeader = 'x-kept-answer'

let cachedResponseCount = 0

export const countCachedResponse = () => {
  cachedResponseCount += 1
}

/** For whoever begins to load something: the function it returns says whether any of that is a kept answer. */
export function watchCachedResponses(): () => boolean {
  const countAtStart = cachedResponseCount
  return () => cachedResponseCount > countAtStart
}
