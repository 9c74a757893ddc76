import type { User } from './accounts/records'

/** Texts of a record by language code, as administrators write them. */
export type Translations<Texts> = Partial<Record<string, Texts>>

/** Learners get the texts of their own language alone. */
export const translationFor = <Texts>(user: User, translations?: Translations<Texts>) =>
  translations?.[user.native_language ?? ''] ?? null
