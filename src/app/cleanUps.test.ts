import { expect, test, vi } from 'vitest'
import { elearningDb } from '@/offline/db'
import { deleteOfflineCopiesAfterRenderFailure } from './cleanUps'

test('deletes the offline copies after a failed render only if the server can replace them', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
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
