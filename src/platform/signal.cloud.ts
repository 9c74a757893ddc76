import { doc, getFirestore, onSnapshot, updateDoc } from 'firebase/firestore'
import { cloudApp } from './cloudApp'
import type { UnreadCountSource } from './signal'

/** The document "user_notifications/user_<id>" contains the count in the field `unread_count`. */
const userDocument = (userId: number) =>
  doc(getFirestore(cloudApp), 'user_notifications', `user_${userId}`)

const rejectAfterTimeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The document store does not answer.')), 3000)
  })

export const cloudCountSource: UnreadCountSource = {
  follow: async (userId, onCount, onFailure) =>
    onSnapshot(
      userDocument(userId),
      (document) => onCount(Number(document.data()?.unread_count) || 0),
      onFailure,
    ),

  async clear(userId) {
    const write = updateDoc(userDocument(userId), { unread_count: 0 })
    // Without a network, the write waits until the device is online. Don't let the user wait that
    // long.
    await Promise.race([write, rejectAfterTimeout()])
  },
}
