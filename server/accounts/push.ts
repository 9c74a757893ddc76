import { type Feature, readBody, readRequiredTexts, signedInUser } from '../http'
import type { Row, Store } from '../store'

/** A device that is registered for push notifications. The local server never sends any. */
interface PushToken extends Row {
  token: string
  user_id: number
}

export const push: Feature = {
  name: 'push',
  routes({ learner }, store: Store) {
    const tokens = store.table<PushToken>('push_tokens')

    learner.post('/fcm-tokens', async (c) => {
      const { token } = readRequiredTexts(await readBody(c), 'token')
      // A device belongs to the user who signed in on it last.
      tokens.removeWhere((row) => row.token === token)
      tokens.insert({ token, user_id: signedInUser(c).id })
      return c.json({ message: 'Đã đăng ký thiết bị' })
    })

    learner.delete('/fcm-tokens', async (c) => {
      const { token } = readRequiredTexts(await readBody(c), 'token')
      tokens.removeWhere((row) => row.token === token && row.user_id === signedInUser(c).id)
      return c.json({ message: 'Đã hủy đăng ký thiết bị' })
    })
  },
}
