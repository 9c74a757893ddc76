/** The interface languages in the order in which pickers offer them, each named in its own words. */
export const languages = [
  { code: 'en', name: 'Zaravav' },
  { code: 'vi', name: 'Tiếng Việt' },
  { code: 'zh', name: '中文' },
  { code: 'th', name: 'ไทย' },
  { code: 'id', name: 'Bahasa Indonesia' },
  { code: 'hi', name: 'हिन्दी' },
  { code: 'ja', name: '日本語' },
] as const

export const fallbackLanguage = 'vi'

/** The language of a code that may name a region: "en-US" is "en". */
export const primaryLanguage = (code: string) => code.split('-')[0]!.toLowerCase()
