/**
 * A function that removes the previous user's data from the device or from memory. Clean-ups run
 * when somebody signs out or a different user signs in, but not when the app starts.
 */
type CleanUp = () => unknown

const cleanUps = new Map<string, CleanUp>()
let userChangeCount = 0

/**
 * Registers a clean-up and returns a function that removes it again. If the clean-up fails, the
 * logged warning contains `name`.
 */
export function onUserChange(name: string, cleanUp: CleanUp): () => void {
  cleanUps.set(name, cleanUp)
  return () => {
    if (cleanUps.get(name) === cleanUp) cleanUps.delete(name)
  }
}

const cleanUpTimeout = 3000

const runCleanUp = (name: string, cleanUp: CleanUp) =>
  new Promise<void>((resolve) => {
    const timer = setTimeout(() => {
      console.warn(`Cleaning up "${name}" takes too long.`)
      resolve()
    }, cleanUpTimeout)
    void Promise.resolve()
      .then(cleanUp)
      .catch((error: unknown) => console.warn(`Cleaning up "${name}" failed:`, error))
      .then(() => {
        clearTimeout(timer)
        resolve()
      })
  })

/** Runs all clean-ups. If one fails or takes too long, this only logs a warning. */
export async function announceUserChange(): Promise<void> {
  userChangeCount += 1
  await Promise.all([...cleanUps].map(([name, cleanUp]) => runCleanUp(name, cleanUp)))
}

/**
 * Returns a function that checks whether the same user is still signed in. Create the check when a
 * request starts, and store the response only if the check returns true.
 */
export function createSameUserCheck(): () => boolean {
  const countAtStart = userChangeCount
  return () => countAtStart === userChangeCount
}
