/** The requests that are changing data now, each with its address. */
const runningSaves = new Map<Promise<unknown>, string>()

/** Adds a request that changes data to `runningSaves`, and removes it when it has ended. */
export function trackSave(save: Promise<unknown>, address = '') {
  runningSaves.set(save, address)
  const forget = () => void runningSaves.delete(save)
  save.then(forget, forget)
}

/**
 * Returns a promise that resolves when the saves that are running now have ended, or undefined if
 * none is running. Data that was loaded in the meantime may be from before the saves. With an id, only
 * saves of records with this id count.
 */
export function waitForRunningSaves(id?: string | number): Promise<unknown> | undefined {
  const saves = [...runningSaves]
    .filter(([, address]) => id === undefined || address.endsWith(`/${id}`))
    .map(([save]) => save)
  return saves.length > 0 ? Promise.allSettled(saves) : undefined
}
