/** The interface languages, in the order of the language menu. */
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

/** Returns a language code without its region: "en" for "en-US". */
export const primaryLanguage = (code: string) => code.split('-')[0]!.toLowerCase()
