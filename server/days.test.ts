/*
 * Checks that the server's dates follow Vietnamese time in check-ins, checklists, enrolment
 * statistics, link expiry and scheduled emails. The clock stands at 00:30 on 1 February in
 * Vietnam, which is 12:30 on 31 January in New York, so code that used the server's zone would
 * give the wrong day.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { createApp } from './app'
import { openStore } from './store'

// The server runs in New York, where it is still January when February has begun in Vietnam.
vi.hoisted(() => {
  // Hoisted above the imports, so the zone is set before any server module loads.
  process.env.TZ = 'America/New_York'
})
afterEach(() => void vi.useRealTimers())

test('uses Vietnamese days and times when the server runs in another time zone', async () => {
  // Fakes only `Date`, so real timers keep working while requests are awaited.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-01-31T17:30:00Z') })
  const app = createApp(openStore(':memory:'))
  const signIn = async (email: string) => {
    const body = JSON.stringify({ email, password: 'password' })
    const { token } = await (await app.request('/api/login', { method: 'POST', body })).json()
    return async (method: string, path: string, fields?: object) => {
      const headers = { Authorization: `Bearer ${token}` }
      const sent = fields && JSON.stringify(fields)
      return (await app.request(`/api${path}`, { method, headers, body: sent })).json()
    }
  }
  const [learner, admin] = [await signIn('learner@example.com'), await signIn('admin@example.com')]

  await learner('POST', '/checkin')
  const days = (await learner('GET', '/checkin/calendar?year=2026&month=2')).data
  expect(days).toEqual(['2026-02-01'])
  expect((await learner('GET', '/checklist-items/today')).data[0].date).toBe('2026-02-01')

  await learner('POST', '/courses/2/enroll', {})
  const { enrollment_trend } = await admin('GET', '/admin/courses/2/enrollment-stats')
  expect(enrollment_trend).toEqual([{ date: '2026-02-01', count: 1 }])

  // A link stays valid through its last day: 31 January is over, 1 February is today.
  for (const [expired_at, is_valid] of [
    ['2026-01-31', false],
    ['2026-02-01', true],
  ] as const) {
    const link = { title: 'A', url: 'https://example.com', is_active: true, expired_at }
    expect((await admin('POST', '/admin/affiliates', link)).data, expired_at).toMatchObject({
      is_valid,
    })
  }
  // Around the current 00:30, a campaign for 00:15 is due and one for 00:45 must wait.
  for (const [scheduled_at, status] of [
    ['2026-02-01T00:15', 'sent'],
    ['2026-02-01T00:45', 'scheduled'],
  ]) {
    const text = { name: 'A', subject: 'A', content: 'A', recipients: ['a@example.com'] }
    const { data } = await admin('POST', '/admin/email-campaigns', { ...text, scheduled_at })
    expect(data, scheduled_at).toMatchObject({ status })
  }
})
