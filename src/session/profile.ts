import type { Data } from '@/api/responses'
import type { User } from '@/records/user'
import { path, post } from '@/api/request'

/** Saves the signed-in user's own profile. A record needs only the changed fields. */
export const updateProfile = (changes: FormData | Partial<Pick<User, 'native_language'>>) =>
  post<Data<User>>(path`/profile`, null, changes)
