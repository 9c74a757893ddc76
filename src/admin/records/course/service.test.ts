import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { fetchAdminCourses } from './service'

test('sends every query parameter, and returns the courses’ lessons only on request', async () => {
  const server = connectLocalServer()
  await signInAs('admin')
  const { data } = await fetchAdminCourses()
  expect(server.requests.at(-1)!.path).toBe(
    '/admin/courses?search=&page=1&limit=10&sortBy=createdAt&sortOrder=desc&author=&load=&favorites_only=false',
  )
  expect(data).toHaveLength(10)
  expect(data[0]!.units).toBeUndefined()

  const all = await fetchAdminCourses({ limit: 0, load: 'units.topics.lessons' })
  const oldest = all.data.at(-1)!
  expect(all.data.length).toBeGreaterThan(10)
  expect(oldest.units![0]!.topics![0]!.lessons![0]!.type).toBe('task')
})
