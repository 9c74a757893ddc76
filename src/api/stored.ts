/** `src/app/early.ts` reads these keys, too. */
export const accessTokenKey = 'access_token'
export const languageKey = 'language'

/**
 * Values that can't be written to local storage, because it is full or blocked. They are kept until
 * the page closes.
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
      this.remove(key) // otherwise the old value would return after a reload
      unsavedValues.set(key, value)
    }
  },

  keys(): string[] {
    try {
      return [...Object.keys(localStorage), ...unsavedValues.keys()]
    } catch {
      return [...unsavedValues.keys()]
    }
  },

  remove(key: string) {
    unsavedValues.delete(key)
    try {
      localStorage.removeItem(key)
    } catch {
      // Storage is blocked, so there is nothing to remove.
    }
  },
}
