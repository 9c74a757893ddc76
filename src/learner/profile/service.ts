import { addresses } from '@/addresses'
import { accessTokenKey } from '@/api/client'
import { blockingRequest, path, post } from '@/api/request'
import { stored } from '@/api/stored'
import { recoverBySigningIn } from '@/session/AuthProvider'
import { currentUser } from '@/session/user'
import { announceUserChange, createSameUserCheck } from '@/session/userChange'
import { wait } from '@/ui/action'

export const changePassword = (current_password: string, new_password: string) =>
  post(path`/change-password`, null, { current_password, new_password }, blockingRequest).catch(
    recoverBySigningIn(currentUser()!.email, new_password),
  )

/** Signs out and opens the login page after two seconds, so that the learner can read the success message first. */
export async function signOutAfterDelay() {
  const isSameUser = createSameUserCheck()
  await wait(2000)
  if (!isSameUser()) return
  stored.remove(accessTokenKey)
  await announceUserChange()
  window.location.assign(addresses.login)
}
