/*
 * Exercises the achievement list page through its rendered controls, against a local server that
 * records requests and can be told to refuse them. Every test starts with a fresh connection, a
 * signed-in admin and an empty request log, then renders the page and acts as a user would.
 * Results are checked in two places: the recorded requests show what was sent, and the screen or a
 * mocked browser dialog shows what the admin is told.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import AdminAchievementListPage from './AdminAchievementListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  // Empties the log in place after signing in, so that the exact comparisons below see just the
  // page's own requests.
  server.requests.length = 0
})

/**
 * The "?" in the prefix keeps list requests and leaves out those for one record, such as
 * "/admin/achievements/16".
 */
const lists = () =>
  server.requests.map(({ path }) => path).filter((path) => path.startsWith('/admin/achievements?'))

test('returns to page 1 for each new filter, and loads once for a new sorting', async () => {
  const user = renderAt('/admin/gamification/achievements', <AdminAchievementListPage />)
  await user.click(await screen.findByRole('button', { name: '2' }))
  await screen.findByRole('button', { name: '2', current: 'page' })
  await user.selectOptions(screen.getByLabelText('Sắp xếp theo'), 'Tên Z-A')
  await screen.findByText('Vượt vũ môn Vàng')
  // Compares the complete log, so a duplicate load would fail too. The third entry proves the
  // reset: page 2 was open, yet the new sorting asks for page 1.
  expect(lists()).toEqual([
    '/admin/achievements?page=1&per_page=15&sort_by=created_at&sort_direction=desc',
    '/admin/achievements?page=2&per_page=15&sort_by=created_at&sort_direction=desc',
    '/admin/achievements?page=1&per_page=15&sort_by=name&sort_direction=desc',
  ])
  await user.type(screen.getByLabelText('Tìm kiếm'), 'zzz')
  await screen.findByText('Không tìm thấy huy hiệu phù hợp với bộ lọc.')
})

test('refuses an achievement without a reward, and sends the amounts as numbers', async () => {
  const user = renderAt('/admin/gamification/achievements', <AdminAchievementListPage />)
  await user.click(await screen.findByRole('button', { name: 'Tạo huy hiệu mới' }))
  const dialog = within(screen.getByRole('dialog'))
  await user.type(dialog.getByLabelText('Tên huy hiệu *'), ' Mới ')
  await user.type(dialog.getByLabelText('Mô tả *'), 'Mô tả')
  await user.type(dialog.getByLabelText('Giá trị yêu cầu *'), '5')
  await user.click(dialog.getByRole('button', { name: 'Tạo huy hiệu' }))
  await dialog.findByText('Phải có ít nhất một loại phần thưởng (XP hoặc coin)')
  await user.type(dialog.getByLabelText('Phần thưởng Coin'), '7')
  await user.click(dialog.getByRole('button', { name: 'Tạo huy hiệu' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  // Takes the first POST. Had the refused attempt been sent, it would be found here without the 7
  // coins. "5" and "7" must arrive as numbers, the untouched XP as 0, and the name with its outer
  // spaces.
  expect(server.requests.find(({ method }) => method === 'POST')!.body).toEqual({
    name: ' Mới ',
    description: 'Mô tả',
    icon: '',
    type: 'xp',
    requirement_value: 5,
    xp_reward: 0,
    coin_reward: 7,
    is_active: true,
  })
})

test('shows a server error beside its field, or in an alert if the form has no such field', async () => {
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  const user = renderAt('/admin/gamification/achievements', <AdminAchievementListPage />)
  const row = await findRow('Thính tai Đồng')
  await user.click(row.getByRole('button', { name: 'Sửa' }))
  const save = screen.getByRole('button', { name: 'Cập nhật' })

  // Here the error is a plain string, further down an array of strings: both shapes occur.
  server.replaceResponse('/admin/achievements/16', 422, { errors: { name: 'Tên đã có' } })
  await user.click(save)
  await waitFor(() =>
    expect(screen.getByLabelText('Tên huy hiệu *')).toHaveAccessibleDescription('Tên đã có'),
  )
  // Must come before the second refusal, which does raise the alert.
  expect(alert).not.toHaveBeenCalled()

  server.replaceResponse('/admin/achievements/16', 422, { errors: { icon: ['Không tải được'] } })
  await user.click(save)
  await waitFor(() => expect(alert).toHaveBeenCalledWith('Có lỗi xảy ra. Vui lòng thử lại sau.'))
})

test('keeps the row and shows an alert when deleting fails', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true)
  const alert = vi.spyOn(window, 'alert').mockImplementation(() => {})
  const user = renderAt('/admin/gamification/achievements', <AdminAchievementListPage />)
  // Holds the table row's element itself, so the last check fails if that element has left the
  // document.
  const row = (await screen.findByText('Thính tai Đồng')).closest('tr')!
  server.replaceResponse('/admin/achievements/16', 422)
  await user.click(within(row).getByRole('button', { name: 'Xóa' }))
  await waitFor(() =>
    expect(alert).toHaveBeenCalledWith('Không thể xóa huy hiệu. Vui lòng thử lại sau.'),
  )
  expect(row).toBeVisible()
})
