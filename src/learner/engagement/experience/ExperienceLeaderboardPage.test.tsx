/*
 * Runs the leaderboard page against a local test server, signed in as a learner, and checks what
 * it shows when responses come late, fail or lack data. The tests replace or hold single
 * responses, act as the learner would, and then look at the rendered Vietnamese text.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { currentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import ExperienceLeaderboardPage from './ExperienceLeaderboardPage'

let server: ReturnType<typeof connectLocalServer>

// Each test gets its own server connection, which has to exist before signing in.
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const showPage = () => renderAt('/gamification/leaderboard', <ExperienceLeaderboardPage />)

test('ignores a late response for a timeframe that is no longer selected', async () => {
  // Holds back the response for the timeframe the page starts with, so that it arrives after the
  // others.
  const release = server.holdResponses('timeframe=daily')
  const user = showPage()
  for (const name of ['Tuần', 'Tháng', 'Tất cả']) {
    await user.click(await screen.findByRole('button', { name }))
  }
  // For "all time", the points of the timeframe equal the total points.
  expect(await screen.findByText('360 XP')).toBeVisible()
  // Requests without a timeframe have no second part after the split and become an empty array,
  // which `flatMap` drops.
  const timeframes = server.requests.flatMap(({ path }) => path.split('timeframe=')[1] ?? [])
  expect(timeframes).toEqual(['daily', 'weekly', 'monthly', 'all_time'])
  // The daily ranking arrives only now, and the "all time" rows must survive it.
  await release()
  expect(screen.getByText('360 XP')).toBeVisible()
  expect(screen.getByText('Bạn')).toBeVisible()
})

test('shows the learner’s level and how far the next one is, and loads both again when the learner returns', async () => {
  const level_info = { total_xp: 350, next_level_xp: 500, xp_needed_for_next_level: 150 }
  server.replaceResponse('/experience', 200, {
    data: { current_level: 4, total_xp: 350, progress_to_next_level: 66.6, level_info },
  })
  showPage()
  const card = (await screen.findByRole('heading', { name: 'Cấp độ 4' })).closest('section')
  // The text of neighbouring elements is joined without spaces, so the total of 350 and the
  // missing 150 read as "350150". The progress of 66.6 is rounded to 67%.
  expect(card).toHaveTextContent('Cấp độ 4Tổng XP: 350150 XP để lên cấp350 / 500 XP67%')

  server.replaceResponse('/experience', 200, { data: { current_level: 5 } })
  // Simulates the return to the app. The new level can only come from a second request.
  fireEvent(document, new Event('visibilitychange'))
  await screen.findByRole('heading', { name: 'Cấp độ 5' })
})

test('shows only the ranking to a learner without points', async () => {
  server.replaceResponse('/experience', 200, { data: null })
  const row = { name: 'Lan', avatar: 'a.png', level: 4, total_xp: 300, xp: 20 }
  // The learner's own id comes last, in fourth place, where the rank is a plain number and not a
  // medal.
  const data = [9, 10, 11, currentUser()!.id].map((id) => ({ ...row, id }))
  server.replaceResponse('/experience/leaderboard', 200, { data })
  showPage()
  const rows = await screen.findAllByRole('listitem')
  expect(rows[3]).toHaveTextContent(/^4LanBạnCấp 4 • 300 XP20 XP/)
  expect(document.querySelector('img')!.src).toMatch('/storage/a.png')
  expect(screen.queryByText(/Tổng XP/)).toBeNull()
})

test('shows an error above the old ranking when a new one can’t be loaded, and only an error when the learner’s points can’t be loaded', async () => {
  const user = showPage()
  const rows = await screen.findAllByRole('listitem')
  const failing = server.replaceResponse('/experience/leaderboard', 500)
  await user.click(screen.getByRole('button', { name: 'Tuần' }))
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải bảng xếp hạng')
  expect(screen.getAllByRole('listitem')).toHaveLength(rows.length)
  failing.mockRestore()
  // Choosing the selected timeframe again must send a new request, since the last one failed.
  await user.click(screen.getByRole('button', { name: 'Tuần' }))
  await waitFor(() => expect(screen.queryByRole('alert')).toBeNull())

  // Empties the document, so that the queries below find only the second page.
  document.body.replaceChildren()
  const refusal = server.refuseLoads()
  showPage()
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu kinh nghiệm')
  expect(screen.queryByRole('button', { name: 'Tuần' })).toBeNull()
  refusal.mockRestore()
  // One click has to bring back both the learner's points and the ranking, as both loads were
  // refused.
  await user.click(screen.getByRole('button', { name: 'Làm mới' }))
  expect(await screen.findAllByRole('listitem')).toHaveLength(rows.length)
  expect(screen.queryByRole('alert')).toBeNull()
})
