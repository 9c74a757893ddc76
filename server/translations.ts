import type { User } from './accounts/records'

/** The texts of a record in several languages. The keys are language codes. */
export type Translations<Texts> = Partial<Record<string, Texts>>

/** Returns the texts in the learner's own language, or null if there are none. */
export const translationFor = <Texts>(user: User, translations?: Translations<Texts>) =>
  translations?.[user.native_language ?? ''] ?? null
