import { doc, getFirestore, onSnapshot, updateDoc } from 'firebase/firestore'
import { cloudApp } from './cloudApp'
import type { UnreadSignal } from './signal'

/** The user's document is "user_notifications/user_<id>", the count its field `unread_count`. */
const userDocument = (userId: number) =>
  doc(getFirestore(cloudApp), 'user_notifications', `user_${userId}`)

const rejectAfterTimeout = () =>
  new Promise<never>((_, reject) => {
    setTimeout(() => reject(new Error('The document store does not answer.')), 3000)
  })

export const cloudSignal: UnreadSignal = {
  follow: async (userId, onCount, onFailure) =>
    onSnapshot(
      userDocument(userId),
      (document) => onCount(Number(document.data()?.unread_count) || 0),
      onFailure,
    ),

  async clear(userId) {
    const write = updateDoc(userDocument(userId), { unread_count: 0 })
    // Without a network the write waits for it, and so would whoever pressed the bell.
    await Promise.race([write, rejectAfterTimeout()])
  },
}
