import { act, fireEvent, screen } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { listSounds } from '@/testing/sound'
import { toast } from '@/ui/toast'
import QuickLearningPage from './QuickLearningPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  listSounds()
  for (const level of ['log', 'error'] as const) {
    vi.spyOn(console, level).mockImplementation(() => {})
  }
  vi.spyOn(toast, 'info').mockImplementation(() => {})
  vi.spyOn(toast, 'warning').mockImplementation(() => {})
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('sound'))
  await signInAs('learner')
})

const open = () =>
  renderAt(
    '/quick-learning/1?lesson=9',
    <Routes>
      <Route path="/quick-learning/:topicId" element={<QuickLearningPage />} />
    </Routes>,
  )
const list = '/topics/1/study-list'

test('answers are counted, skipped items are not, and a new batch begins with its choice', async () => {
  const words = ['tea', 'milk', 'rice', 'soup'].map((word, id) => ({
    type: 'vocabulary',
    data: { id, word },
  }))
  server.answer(list, 200, { data: { items: words } })
  const user = open()
  await user.click(await screen.findByRole('button', { name: /^Từ vựng/ }))
  /** Each item takes the letters that follow at once. */
  const answer = async (text: string) => {
    const field = screen.getByRole('textbox')
    await user.keyboard(`${text}{Enter}`)
    expect(field).toBeDisabled()
    await user.keyboard('{Enter}')
  }
  await user.click(await screen.findByRole('textbox'))
  await user.keyboard('{Enter}')
  expect(toast.info).toHaveBeenCalledWith('Vui lòng nhập câu trả lời')
  await answer(' Tea.')
  await answer('water')
  await user.click(screen.getByRole('button', { name: 'Bỏ qua' }))
  await answer('soup')
  expect(await screen.findByText('67%')).toBeVisible()
  await user.click(screen.getByRole('button', { name: 'Bài tiếp theo' }))
  await screen.findByText('Chọn cách học')
})

test('a topic keeps its name when it can’t be renewed', async () => {
  const kept = vi
    .spyOn(server.app, 'fetch')
    .mockImplementation(() =>
      Response.json(
        { data: { id: 1, name: 'Bữa sáng' } },
        { headers: { [cachedResponseHeader]: 'true' } },
      ),
    )
  open()
  expect(await screen.findByText('Bữa sáng')).toBeInTheDocument()
  kept.mockRestore()
  server.goOffline()
  fireEvent(window, new Event('online'))
  await act(() => new Promise((done) => setTimeout(done, 50)))
  expect(screen.getByText('Bữa sáng')).toBeInTheDocument()
  expect(toast.info).not.toHaveBeenCalled()
})

test('demo items stand in for a refused batch, not for an empty one, and are never recorded', async () => {
  const empty = server.answer(list, 200, { data: { items: [] } })
  const user = open()
  const choose = async () => user.click(await screen.findByRole('button', { name: /^Kết hợp/ }))
  await choose()
  await screen.findByText('Chọn cách học')
  expect(toast.warning).toHaveBeenCalledTimes(1)
  empty.mockRestore()
  server.answer(list, 500, {})
  await choose()
  await screen.findByText('1/5')
  expect(screen.getByText('Trời ẩm.')).toBeVisible()
  for (const place of [1, 2, 3, 4, 5]) {
    await screen.findByText(`${place}/5`)
    await user.click(screen.getByRole('button', { name: 'Bỏ qua' }))
  }
  await screen.findByText('Tuyệt vời!')
  expect(server.requests.filter(({ path }) => path === '/lessons-progress')).toEqual([])
})
