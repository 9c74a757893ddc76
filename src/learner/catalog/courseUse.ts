let useCount = 0

/** Call this when the learner starts a course, or presses something in the open one. */
export const noteCourseUse = () => void (useCount += 1)

/** Returns a function that checks whether the learner has gone on with a course since. */
export function createCourseUseCheck(): () => boolean {
  const countAtStart = useCount
  return () => useCount > countAtStart
}
