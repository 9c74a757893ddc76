const runningSaves = new Set<Promise<unknown>>()

/** Remembers a request that changes data until the request ends. */
export function trackSave(save: Promise<unknown>) {
  runningSaves.add(save)
  const forget = () => void runningSaves.delete(save)
  save.then(forget, forget)
}

/**
 * Returns a promise that resolves when the saves that are running now have ended, or undefined if
 * none is running. Data that was loaded in the meantime may be from before the saves.
 */
export const waitForRunningSaves = (): Promise<unknown> | undefined =>
  runningSaves.size > 0 ? Promise.allSettled(runningSaves) : undefined
