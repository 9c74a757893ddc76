let useCount = 0

/**
 * Call this when the learner starts a course or goes on with the open one. The returned function says
 * whether the learner has done so again since.
 */
export function noteCourseUse(): () => boolean {
  useCount += 1
  const countNow = useCount
  return () => useCount > countNow
}
