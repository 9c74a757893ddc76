/** The requests that are changing data now. Each has its URL and the page that has sent the request. */
const runningSaves = new Map<Promise<unknown>, { url: string; page: string }>()

/** Adds a request that changes data to `runningSaves`, and removes it when it has ended. */
export function trackSave(save: Promise<unknown>, url = '') {
  runningSaves.set(save, { url, page: window.location.pathname })
  const forget = () => void runningSaves.delete(save)
  save.then(forget, forget)
}

/**
 * Returns a promise that resolves when the saves that are running now have ended, or undefined if
 * none is running. Data that was loaded in the meantime may be from before the saves.
 */
export const waitForRunningSaves = (): Promise<unknown> | undefined =>
  runningSaves.size > 0 ? Promise.allSettled(runningSaves.keys()) : undefined

const isSameOrBelow = (path: string, other: string) => `${path}/`.startsWith(`${other}/`)

/**
 * Call this before loading a record for a form. The user may have left the record's form during a save, and
 * opened it again: the form would then contain the old values, and its save could reach the server first.
 *
 * The promise resolves when running saves of the record have ended, but at the latest after a minute. Records
 * of different kinds can have the same id, so only saves from this page, or from a page above or below it, count.
 * A form may also send its save only after the user has left the page. But most records have the same path in
 * the API as in the admin console, so such a save is found by its URL.
 */
export async function waitForSavesOf(id: string | number) {
  const currentPage = window.location.pathname
  const saves = [...runningSaves]
    .filter(([, { url, page }]) => {
      const isRelated = [page, url].some(
        (path) => isSameOrBelow(path, currentPage) || isSameOrBelow(currentPage, path),
      )
      return isRelated && url.endsWith(`/${id}`)
    })
    .map(([save]) => save)
  if (!saves.length) return
  const timeLimit = new Promise((resolve) => setTimeout(resolve, 60_000))
  await Promise.race([Promise.allSettled(saves), timeLimit])
}
