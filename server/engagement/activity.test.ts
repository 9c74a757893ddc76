/*
 * Checks streaks, points and achievements through the HTTP routes, on a clock that the tests move
 * by hand. Each test builds its own app on an in-memory store, so no data passes from one test to
 * another. Most steps go through the routes as a new learner or as the administrator; the store is
 * touched directly where a test needs data that the routes wouldn't produce, such as rows from
 * older databases.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'
import { checkIn, checkins } from './checkins'
import { earnXp, xpEarnings } from './experience'
import { pastRewards } from './firstActivity'

/**
 * Takes one digit, so it reaches 9 January at most. At 20:00 in Vietnam it is 13:00 UTC, so both
 * calendars show the same date.
 */
const setDay = (day: number) => vi.setSystemTime(Date.parse(`2027-01-0${day}T20:00:00+07:00`))
beforeEach(() => {
  // Only `Date` is faked. Real timers keep running, so awaited requests can still finish.
  vi.useFakeTimers({ toFake: ['Date'] })
  setDay(4)
})
afterEach(() => void vi.useRealTimers())

/**
 * Must run after the clock is set, because the registration and the store's initial data get their
 * times from it.
 */
async function start() {
  const store = openStore(':memory:')
  const app = createApp(store)
  const signIn = async (path: string, email: string) => {
    const body = JSON.stringify({ name: 'A', email, password: 'password' })
    const response = await app.request(path, { method: 'POST', body })
    const { token, user } = await response.json()
    // Returns the parsed body and ignores the status, so a refused request shows up only in the
    // later expectations. Without `sent`, `JSON.stringify` returns undefined and the request has
    // no body, as GET requires.
    const send = async (method: string, address: string, sent?: object) => {
      const headers = { Authorization: `Bearer ${token}` }
      const request = { method, headers, body: JSON.stringify(sent) }
      return (await app.request(`/api${address}`, request)).json()
    }
    return { id: user.id as number, send }
  }
  const learner = await signIn('/api/register', 'new@example.com')
  const admin = await signIn('/api/login', 'admin@example.com')
  const study = (lesson_id: number) =>
    learner.send('POST', '/lessons-progress', { lesson_id, study_time: 60, completed: 1 })
  const totalXp = async () => (await learner.send('GET', '/experience')).data.total_xp
  return { store, learner, admin, study, totalXp }
}

test('remembers each day on which a learner repeats a lesson, even if the lesson is deleted', async () => {
  const { learner, admin, study } = await start()
  for (const day of [4, 5, 6]) {
    setDay(day)
    await study(1)
  }
  await admin.send('DELETE', '/admin/lessons/1')
  expect((await learner.send('GET', '/checkin/streak')).data.current_streak).toBe(3)
  const { data: streaks } = await admin.send('GET', '/admin/checkins/top-streaks?limit=200')
  expect(streaks).toContainEqual(
    expect.objectContaining({ user_id: learner.id, last_checkin_date: '2027-01-06' }),
  )
  const { learning_progress } = await learner.send('GET', '/user/stats/dashboard')
  // Three days of 60 each. The histories below cover seven days ending today, 6 January, so the
  // last three entries are the 4th, 5th and 6th.
  expect(learning_progress.total_study_time).toBe(180)
  const week = await learner.send('GET', '/user/stats/learning-progress')
  expect(week.study_time_history.data).toEqual([0, 0, 0, 0, 60, 60, 60])
  expect(week.lesson_completion_history.data).toEqual([0, 0, 0, 0, 1, 1, 1])
})

test('starts a new streak on the day on which an administrator has reset the old one', async () => {
  const { learner, admin, study } = await start()
  const streak = async () => (await learner.send('GET', '/checkin/streak')).data.current_streak
  await study(1)
  setDay(5)
  await study(1)
  await admin.send('POST', `/admin/checkins/users/${learner.id}/reset-streak`)
  expect(await streak()).toBe(0)
  // Activity counts only if it is later than the reset, and the faked clock stands still. Without
  // this second, the check-in would carry the same time as the reset and the streak would stay 0.
  vi.setSystemTime(Date.now() + 1000)
  await learner.send('POST', '/checkin')
  expect(await streak()).toBe(1)
})

test('pays once for an achievement, and doesn’t change a total that an administrator has set', async () => {
  const { learner, admin, study, totalXp } = await start()
  // Four lessons at 10 points each stay below the first thresholds, which are 5 lessons and 100
  // points.
  for (const lesson of [1, 2, 3, 4]) await study(lesson)
  expect(await totalXp()).toBe(40)
  // The fifth lesson earns 50 points, and these earn another 50 for having 100 points.
  for (const lesson of [5, 5]) {
    // The second round repeats lesson 5 and must leave 150: neither the lesson nor the
    // achievements pay again.
    await study(lesson)
    expect(await totalXp()).toBe(150)
  }

  const corrected = { total_xp: 600, current_level: 9, coins: 0 }
  await admin.send('PUT', `/admin/experience/users/${learner.id}`, corrected)
  // 600 points also pass the 500-point achievement. If its reward were still unpaid, this request
  // would pay it and raise the total above 600.
  await study(1)
  expect((await learner.send('GET', '/experience')).data).toMatchObject({
    total_xp: 600,
    current_level: 9,
  })
})

test('ranks learners by the points that they have gained lately and still have', async () => {
  const { store, learner, admin, study } = await start()
  // Clears the earnings of the initial data, so that the leaderboard holds only what this test
  // adds.
  for (const { id } of xpEarnings(store).all()) xpEarnings(store).remove(id)
  const weeklyXp = async () =>
    (await learner.send('GET', '/experience/leaderboard?timeframe=weekly')).data.map(
      ({ id, xp }: { id: number; xp: number }) => [id, xp],
    )
  await admin.send('POST', `/admin/experience/users/${learner.id}/add-xp`, { xp_amount: 90 })
  setDay(9)
  // Moves on to 16 January, which `setDay` can't express. The 90 points of 4 January are now older
  // than a week, but the reset's correction of -90 is recent.
  vi.setSystemTime(Date.now() + 7 * 86_400_000)
  await admin.send('POST', `/admin/experience/users/${learner.id}/reset`)
  expect(await weeklyXp()).toEqual([])
  await study(1)
  // Simply adding up the week's entries would give -90 + 10 = -80; the learner must appear with
  // the 10 points gained since the reset.
  expect(await weeklyXp()).toEqual([[learner.id, 10]])
})

test('takes back the points of a deleted check-in', async () => {
  const { store, learner, admin, totalXp } = await start()
  for (const day of ['2027-01-01', '2027-01-02', '2027-01-03']) checkIn(store, learner.id, day)
  const { id } = checkins(store).all().at(-1)! // reached a streak of three days
  // Three check-ins at 5 points, and 15 more for the streak of three. Deleting the third takes
  // back 5 + 15 and leaves 10.
  expect(await totalXp()).toBe(30)
  await admin.send('DELETE', `/admin/checkins/${id}`)
  expect(await totalXp()).toBe(10)
  // No points can be taken back after a reset.
  await admin.send('POST', `/admin/experience/users/${learner.id}/reset`)
  for (const checkin of checkins(store).filter((row) => row.user_id === learner.id)) {
    // The reset has already cancelled these points, so removing each earning of 5 would push the
    // total to -5. The removal handler then adds a correction of 5.
    await admin.send('DELETE', `/admin/checkins/${checkin.id}`)
  }
  expect(await totalXp()).toBe(0)
})

test('keeps the points that an administrator has set when an older database first pays for achievements', async () => {
  const { store, learner, study, totalXp } = await start()
  earnXp(store, learner.id, 'correction', { xp: 300 })
  // 300 points already pass the 100-point achievement. Its reward must be settled here without
  // raising the total, and the lesson below must add its 10 points and nothing else.
  pastRewards.seed!(store)
  expect(await totalXp()).toBe(300)
  await study(1)
  expect(await totalXp()).toBe(310)
})

test('counts check-ins without a time, which older databases contain', async () => {
  const { store, learner, admin } = await start()
  const streak = async () => (await learner.send('GET', '/checkin/streak')).data.current_streak
  for (const date of ['2027-01-02', '2027-01-03']) {
    // Without `created_at`, the date itself is compared with the time of the reset. "2027-01-03"
    // sorts before any time on 4 January, so the reset below excludes both days.
    checkins(store).insert({ user_id: learner.id, date })
  }
  expect(await streak()).toBe(2)
  await admin.send('POST', `/admin/checkins/users/${learner.id}/reset-streak`)
  expect(await streak()).toBe(0)
})

test('doesn’t count the rewards for past achievements as points of today', async () => {
  const { learner } = await start()
  const { data } = await learner.send('GET', '/experience/leaderboard?timeframe=daily')
  // The leader's total exceeds 100 while today's points stay below 100, so the total must contain
  // points that aren't counted for today.
  expect(data[0].total_xp).toBeGreaterThan(100)
  expect(data[0].xp).toBeLessThan(100)
})
