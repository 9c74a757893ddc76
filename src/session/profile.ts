import type { Data } from '@/api/responses'
import type { User } from '@/records/user'
import { path, post } from '@/api/request'

/** Saves changes to the signed-in user's own profile. */
export const updateProfile = (
  changes: FormData | Partial<Pick<User, 'native_language'>>,
  options?: { timeout: number },
) => post<Data<User>>(path`/profile`, null, changes, options)
