/** `src/app/early.ts` reads these keys, too. */
export const accessTokenKey = 'access_token'
export const languageKey = 'language'

/**
 * Values that can't be written to local storage, because it is full or blocked. They are kept until
 * the page closes.
 */
const unsavedValues = new Map<string, string>()

function trySave(key: string, value: string): boolean {
  try {
    localStorage.setItem(key, value)
    return true
  } catch {
    return false
  }
}

function removeSaved(key: string) {
  try {
    localStorage.removeItem(key)
  } catch {
    // Storage is blocked, so there is nothing to remove.
  }
}

export const stored = {
  get: (key: string): string | null => unsavedValues.get(key) ?? stored.getSaved(key),

  /** Returns the value that the next start of the client will find. */
  getSaved(key: string): string | null {
    try {
      return localStorage.getItem(key)
    } catch {
      return null
    }
  },

  /**
   * Stores a value. If the storage is too full, the next start of the client finds the first of the
   * `substitutes` that fits, or no value.
   */
  set(key: string, value: string, substitutes: Iterable<string> = []) {
    unsavedValues.delete(key)
    if (trySave(key, value)) return
    unsavedValues.set(key, value)
    for (const substitute of substitutes) if (trySave(key, substitute)) return
    removeSaved(key) // otherwise the next start would find the old value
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
    removeSaved(key)
  },
}
