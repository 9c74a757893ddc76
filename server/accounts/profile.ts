import { publicUser, users } from './accounts'
import { type Feature, bodyOf, invalid, texts, userOf } from '../http'
import { keepFile } from '../media'

const pictures = /^image\/(jpeg|png|gif)$/

/** What learners change about their own account. */
export const profile: Feature = {
  name: 'profile',
  routes({ learner }, store) {
    learner.post('/profile', async (c) => {
      const body = await bodyOf(c)
      const { avatar } = body
      const changes: Record<string, unknown> = {}
      for (const field of ['name', 'native_language']) {
        if (field in body) changes[field] = texts(body, field)[field]
      }
      if (avatar instanceof File) {
        if (!pictures.test(avatar.type)) throw invalid({ avatar: ['Ảnh đại diện không hợp lệ'] })
        changes.avatar = await keepFile(avatar, 'avatars')
      }
      return c.json({ data: publicUser(users(store).update(userOf(c).id, changes)!, store) })
    })
  },
}
