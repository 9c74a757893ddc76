import { doc, getFirestore, onSnapshot, updateDoc } from 'firebase/firestore'
import { cloudApp } from './cloudApp'
import type { UnreadCountSource } from './signal'

/** The document "user_notifications/user_<id>" contains the count in the field `unread_count`. */
const userDocument = (userId: number) =>
  doc(getFirestore(cloudApp), 'user_notifications', `user_${userId}`)

export const cloudCountSource: UnreadCountSource = {
  follow: async (userId, onCount, onFailure) =>
    onSnapshot(
      userDocument(userId),
      (document) => onCount(Number(document.data()?.unread_count) || 0),
      onFailure,
    ),

  // Without a network, this waits until the device is online.
  clear: (userId) => updateDoc(userDocument(userId), { unread_count: 0 }),
}
