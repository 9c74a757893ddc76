import { expect, test, vi } from 'vitest'
import { elearningDb } from '@/offline/db'
import type { User } from '@/records/user'
import { forgetUser } from '@/session/AuthProvider'
import { setUser, useSession } from '@/session/user'
import { deleteOfflineCopiesAfterRenderFailure, registerCleanUps } from './cleanUps'

test('deletes the offline copies after a failed render only if the server can replace them', async () => {
  const request = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  const course = { entity_type: 'course', entity_id: 12, data: {}, updated_at: '' }
  await (await elearningDb.open()).put('entities', course)
  const countCopies = async () => (await elearningDb.open()).count('entities')

  await deleteOfflineCopiesAfterRenderFailure()
  expect(await countCopies()).toBe(1)
  request.mockResolvedValue(new Response())
  await deleteOfflineCopiesAfterRenderFailure()
  expect(await countCopies()).toBe(0)
})

test('deletes the exam answers of other learners when somebody signs in, but not when the client starts', async () => {
  registerCleanUps()
  const user = { id: 5, name: 'An', email: 'an@example.com' } as User
  const ownKeys = ['exam_attempt_1_answers_5']
  // Older versions stored the answers without the learner's id.
  const otherKeys = ['exam_attempt_2_answers_15', 'exam_attempt_3_answers']
  for (const key of [...ownKeys, ...otherKeys]) localStorage.setItem(key, '{}')
  const findKeys = () => Object.keys(localStorage).filter((key) => key.startsWith('exam_'))

  useSession.setState({ loading: true })
  setUser(user)
  expect(findKeys()).toHaveLength(3)
  useSession.setState({ loading: false })
  await forgetUser()
  expect(findKeys()).toHaveLength(3)
  setUser(user)
  expect(findKeys()).toEqual(ownKeys)
})
