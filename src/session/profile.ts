import type { Data } from '@/api/responses'
import type { User } from '@/records/user'
import { path, post } from '@/api/request'

/** Saves the signed-in user's own profile, as a form or as a record with the changed fields alone. */
export const updateProfile = (changes: FormData | Partial<Pick<User, 'native_language'>>) =>
  post<Data<User>>(path`/profile`, null, changes)
