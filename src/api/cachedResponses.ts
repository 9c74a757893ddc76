/** For want of a network the service worker gives answers that it kept, and marks them with this header. */
export const cachedResponseHeader = 'x-kept-answer'

let answers = 0

export const countCachedResponse = () => {
  answers += 1
}

/** For whoever begins to load something: the function it returns says whether any of that is a kept answer. */
export function watchCachedResponses(): () => boolean {
  const before = answers
  return () => answers > before
}
