/** Keys that the host page reads too. */
export const accessTokenKey = 'access_token'
export const languageKey = 'language'

/**
 * Local storage that never throws: a full or forbidden store loses a convenience, not the page.
 * A value that could not be written lives on in memory until the page closes.
 */
const unsavedValues = new Map<string, string>()

export const stored = {
  get(key: string): string | null {
    const unsavedValue = unsavedValues.get(key)
    if (unsavedValue !== undefined) return unsavedValue
    try {
      return localStorage.getItem(key)
    } catch {
      return null
    }
  },

  set(key: string, value: string) {
    unsavedValues.delete(key)
    try {
      localStorage.setItem(key, value)
    } catch {
      this.remove(key) // or the older value would come back at the next start
      unsavedValues.set(key, value)
    }
  },

  remove(key: string) {
    unsavedValues.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // Nothing is stored where storing is forbidden.
    }
  },
}
