/**
 * "Another user now": announced at every sign-in and sign-out, never at a start. What one person's use
 * left on the device is cleaned up then, so that the next one sees none of it.
 */
type CleanUp = () => unknown

const cleanUps = new Map<string, CleanUp>()
let announcements = 0

/** Registers what has to go; the name stands in the warning when it fails. */
export function onUserChange(name: string, cleanUp: CleanUp): () => void {
  cleanUps.set(name, cleanUp)
  return () => {
    if (cleanUps.get(name) === cleanUp) cleanUps.delete(name)
  }
}

const patience = 3000

const settleOrGiveUp = (name: string, cleanUp: CleanUp) =>
  new Promise<void>((resolve) => {
    const late = setTimeout(() => {
      console.warn(`Cleaning up "${name}" takes too long.`)
      resolve()
    }, patience)
    void Promise.resolve()
      .then(cleanUp)
      .catch((error: unknown) => console.warn(`Cleaning up "${name}" failed:`, error))
      .then(() => {
        clearTimeout(late)
        resolve()
      })
  })

/** Resolves when the clean-ups are done. One that fails or hangs only warns. */
export async function announceUserChange(): Promise<void> {
  announcements += 1
  await Promise.all([...cleanUps].map(([name, cleanUp]) => settleOrGiveUp(name, cleanUp)))
}

/**
 * Call it when a request starts; the function it returns tells whether the same user is still there,
 * and only then may the answer be kept.
 */
export function createSameUserCheck(): () => boolean {
  const asked = announcements
  return () => asked === announcements
}
