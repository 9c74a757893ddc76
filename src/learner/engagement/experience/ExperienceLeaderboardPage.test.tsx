import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import ExperienceLeaderboardPage from './ExperienceLeaderboardPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const show = () => renderAt('/gamification/leaderboard', <ExperienceLeaderboardPage />)

test('the ranking shows the rows of the highlighted button, however late an answer comes', async () => {
  const release = server.hold('timeframe=daily')
  const user = show()
  await user.click(await screen.findByRole('button', { name: 'Tất cả' }))
  // Points of all time are the sum of what was earned, so both figures of a row agree.
  expect(await screen.findByText('260 XP')).toBeVisible()
  await release()
  expect(screen.getByText('260 XP')).toBeVisible()
  expect(screen.getByText('Bạn')).toBeVisible()
})

test('a learner without points yet sees the ranking alone', async () => {
  server.answer('/experience', 200, { data: null })
  show()
  expect(await screen.findAllByRole('listitem')).not.toHaveLength(0)
  expect(screen.queryByText(/Tổng XP/)).toBeNull()
})

test('a ranking that cannot be loaded leaves the rows; without the own figures there is only an error', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const user = show()
  const rows = await screen.findAllByRole('listitem')
  const failing = server.answer('/experience/leaderboard', 500)
  await user.click(screen.getByRole('button', { name: 'Tuần' }))
  await waitFor(() => expect(failing).toHaveBeenCalled())
  expect(screen.getAllByRole('listitem')).toHaveLength(rows.length)

  document.body.replaceChildren()
  server.answer('/experience', 500)
  show()
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải dữ liệu kinh nghiệm')
  expect(screen.queryByRole('button')).toBeNull()
})
