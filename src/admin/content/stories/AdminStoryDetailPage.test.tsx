/*
 * Tests the story detail page against a local server, from loading and playing to editing and
 * deleting. Each test opens the page through openPage, acts as a signed-in admin, and then checks
 * the visible text or the current address. Where a test needs special data or a failure, it
 * changes the server's answers before the request in question is made.
 */
import { screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test } from 'vitest'
import { audioProxyUrl } from '@/api/media'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import { waitForToast } from '@/testing/toasts'
import AdminStoryDetailPage from './AdminStoryDetailPage'

let server: ReturnType<typeof connectLocalServer>

// Every test gets a newly connected server and signs in again, because the page's content is
// wrapped in AdminOnly.
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

/**
 * The catch-all route renders nothing, so a test can observe that the page was left by the address
 * alone, without loading the real list.
 */
const openPage = (id: number) =>
  renderAt(
    `/admin/stories/${id}`,
    <Routes>
      <Route path="/admin/stories/:id" element={<AdminStoryDetailPage />} />
      <Route path="*" element={null} />
    </Routes>,
  )

test('replaces the page with the list in the browser’s history after deleting the story', async () => {
  const user = openPage(1)
  await user.click(await screen.findByRole('button', { name: 'Xóa' }))
  // Measured just before the confirmation: pushing the list's address would make the history one
  // entry longer, while replacing the current entry keeps its length.
  const { length } = window.history
  await user.click(screen.getByRole('button', { name: 'Xác nhận xóa' }))
  await waitFor(() => expect(currentAddress()).toBe('/admin/stories'))
  expect(window.history).toHaveLength(length)
})

test('shows the story, and plays the recordings of both languages', async () => {
  const { players } = stubSounds()
  const data = {
    id: 7,
    title: 'Sun',
    content_en: 'It is warm.',
    content_vi: 'Trời ấm.',
    level: { code: 'A2', name: 'Elementary' },
    is_active: true,
    audios: [{ audio_url: 'other.mp3' }, { audio_url: 'en.mp3', is_default: true }],
    audio_vi: 'vi.mp3',
    created_at: '2024-06-15T12:00:00Z',
    updated_at: '2025-06-15T12:00:00Z',
  }
  // The address asks for story 1 but the answer carries id 7, so the "ID:7" expected below must
  // come from the response.
  server.replaceResponse('/admin/stories/1', 200, { data })
  const user = openPage(1)
  for (const name of ['Tiếng Anh', 'Tiếng Việt']) {
    await user.click(await screen.findByRole('button', { name }))
  }
  // The first English recording is other.mp3, yet en.mp3 is expected because it is marked as the
  // default.
  expect(players.map(({ src }) => src)).toEqual(['en.mp3', 'vi.mp3'].map(audioProxyUrl))
  for (const text of [
    /Tạo: .*2024.*Cập nhật: .*2025.*Đang hoạt độngA2 - Elementary/,
    'Tiếng AnhIt is warm.Tiếng ViệtTrời ấm.',
    'ID:7Cấp độ:A2 - ElementaryTrạng thái:Hoạt độngCó thumbnail:KhôngAudio EN:CóAudio VI:Không',
  ]) {
    expect(document.body).toHaveTextContent(text)
  }
  expect(screen.getByRole('link', { name: 'Quay lại' })).toHaveAttribute('href', '/admin/stories')
})

test('returns to the list when the story fails to load', async () => {
  openPage(999)
  await waitFor(() => expect(currentAddress()).toBe('/admin/stories'))
  await waitForToast('Không thể tải thông tin câu truyện')
})

// Both values pass through a successful response but have no id. An empty array is truthy, so a
// plain check for data would wrongly accept it.
test.each([[null], [[]]])(
  'shows "Không tìm thấy câu truyện" when the response contains no story: %j',
  async (data) => {
    server.replaceResponse('/admin/stories/7', 200, { data })
    openPage(7)
    expect(await screen.findByText('Không tìm thấy câu truyện')).toBeVisible()
    expect(currentAddress()).toBe('/admin/stories/7')
    expect(screen.getByRole('link')).toHaveAttribute('href', '/admin/stories')
  },
)

test('shows the saved title even when the story fails to reload', async () => {
  const user = openPage(1)
  await user.click(await screen.findByRole('button', { name: 'Chỉnh sửa' }))
  // This line is rendered only when the update time differs from the creation time. Its absence
  // now makes its appearance at the end a sign that the saved record is shown.
  expect(screen.queryByText(/^Cập nhật:/)).toBeNull()
  const title = (await screen.findAllByLabelText(/^Tiêu đề/))[0]!
  await user.clear(title)
  await user.type(title, 'Một tên mới')
  // Loads are refused before saving, so the new title can't come from a reload.
  server.refuseLoads()
  // Holding the answer keeps the form in its saving state until release is called, which leaves
  // time to check the disabled buttons.
  const release = server.holdResponses('/admin/stories/1')
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  // The form can't be closed while it saves: opened again, it would start with the old title.
  for (const name of ['Hủy', 'Đóng']) expect(screen.getByRole('button', { name })).toBeDisabled()
  await release()
  expect(await screen.findByRole('heading', { name: 'Một tên mới' })).toBeVisible()
  expect(screen.getByText(/^Cập nhật:/)).toBeVisible()
})
