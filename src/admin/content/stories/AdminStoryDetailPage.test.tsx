import { screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { seeToast } from '@/testing/toasts'
import AdminStoryDetailPage from './AdminStoryDetailPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('admin')
})

const open = (id: number) =>
  renderAt(
    `/admin/stories/${id}`,
    <Routes>
      <Route path="/admin/stories/:id" element={<AdminStoryDetailPage />} />
      <Route path="*" element={null} />
    </Routes>,
  )

test('a deleted story gives its place in the history to the list', async () => {
  const user = open(1)
  await user.click(await screen.findByRole('button', { name: 'Xóa' }))
  const { length } = window.history
  await user.click(screen.getByRole('button', { name: 'Xác nhận xóa' }))
  await waitFor(() => expect(currentAddress()).toBe('/admin/stories'))
  expect(window.history).toHaveLength(length)
})

test('so does one that can’t be loaded', async () => {
  open(999)
  await waitFor(() => expect(currentAddress()).toBe('/admin/stories'))
  await seeToast('Không thể tải thông tin câu truyện')
})

test.each([[null], [[]]])('the page of a story that isn’t there says so: %j', async (data) => {
  server.answer('/admin/stories/7', 200, { data })
  open(7)
  expect(await screen.findByText('Không tìm thấy câu truyện')).toBeVisible()
  expect(currentAddress()).toBe('/admin/stories/7')
})

test('what was saved shows, and is there for the next edit, also when the story can’t be loaded again', async () => {
  const user = open(1)
  const edit = async () => {
    await user.click(await screen.findByRole('button', { name: 'Chỉnh sửa' }))
    return screen.getAllByLabelText(/^Tiêu đề/)[0]!
  }
  const title = await edit()
  await user.clear(title)
  await user.type(title, 'Một tên mới')
  server.refuseLoads()
  const release = server.hold('/admin/stories/1')
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  // Closed and opened again now, the form would begin with the old title.
  for (const name of ['Hủy', 'Đóng']) expect(screen.getByRole('button', { name })).toBeDisabled()
  await release()
  expect(await screen.findByRole('heading', { name: 'Một tên mới' })).toBeVisible()
  expect(await edit()).toHaveValue('Một tên mới')
})
