import { toUserResponse, users } from './accounts'
import {
  type Feature,
  readBody,
  invalidFieldsError,
  readRequiredTexts,
  signedInUser,
} from '../http'
import { storeFile } from '../media'

const allowedImageTypes = /^image\/(jpeg|png|gif)$/

/** The endpoint for learners to change their own account. */
export const profile: Feature = {
  name: 'profile',
  routes({ learner }, store) {
    learner.post('/profile', async (c) => {
      const body = await readBody(c)
      const { avatar } = body
      const changes: Record<string, unknown> = {}
      for (const field of ['name', 'native_language']) {
        if (field in body) changes[field] = readRequiredTexts(body, field)[field]
      }
      if (avatar instanceof File) {
        if (!allowedImageTypes.test(avatar.type))
          throw invalidFieldsError({ avatar: ['Ảnh đại diện không hợp lệ'] })
        changes.avatar = await storeFile(avatar, 'avatars')
      }
      return c.json({
        data: toUserResponse(users(store).update(signedInUser(c).id, changes)!, store),
      })
    })
  },
}
