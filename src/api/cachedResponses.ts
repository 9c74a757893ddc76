/**
 * The service worker adds this header to cached responses, which it returns if there is no network.
 */
export const cachedResponseHeader = 'x-kept-answer'

let cachedResponseCount = 0

export const reportCachedResponse = () => {
  cachedResponseCount += 1
}

/**
 * Call this before loading data. The returned function says whether any response since then was a
 * cached one.
 */
export function createCachedResponseCheck(): () => boolean {
  const countAtStart = cachedResponseCount
  return () => cachedResponseCount > countAtStart
}
