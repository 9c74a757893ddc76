import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { waitForToast } from '@/testing/toasts'
import AdminVoiceListPage from './AdminVoiceListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  server.requests.length = 0
})

const getListRequests = () =>
  server.requests.map(({ path }) => path).filter((path) => path.startsWith('/admin/voices?'))

const waitForStatistics = (text: string) =>
  waitFor(() =>
    expect(screen.getByText('Thống kê giọng đọc').closest('section')).toHaveTextContent(text),
  )

test('applies filters only when "Lọc" is pressed, and keeps them on the next page', async () => {
  const user = renderAt('/admin/voices', <AdminVoiceListPage />)
  await screen.findByText('Anna')
  await user.selectOptions(screen.getByLabelText('Giới tính'), 'Nam')
  expect(getListRequests()).toEqual(['/admin/voices?active=&per_page=15'])

  await user.click(screen.getByRole('button', { name: 'Lọc' }))
  await waitFor(() => expect(screen.queryByText('Anna')).toBeNull())
  await user.click(screen.getByRole('button', { name: 'Đặt lại' }))
  await user.selectOptions(screen.getByLabelText('Số lượng'), '10')
  expect(getListRequests().slice(1)).toEqual(['/admin/voices?gender=male&active=&per_page=15'])
  await user.click(screen.getByRole('button', { name: 'Lọc' }))
  await user.click(await screen.findByRole('button', { name: 'Next' }))
  await screen.findByText(/Hiển thị 11 - 20 trong 20 kết quả/)
  expect(getListRequests().at(-1)).toBe('/admin/voices?active=&per_page=10&page=2')
})

test('validates and saves a voice, and explains why a voice with recordings can’t be deleted', async () => {
  const user = renderAt('/admin/voices', <AdminVoiceListPage />)
  const row = await findRow('Anna')
  await user.click(row.getByRole('button', { name: 'Chỉnh sửa' }))
  const name = screen.getByLabelText(/Tên giọng đọc/)
  await user.clear(name)
  await user.type(name, ' ')
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await screen.findByText('Tên giọng đọc không được để trống')
  await user.type(name, 'Bella')
  expect(screen.queryByText('Tên giọng đọc không được để trống')).toBeNull()
  // The list shows the new name even though it fails to reload.
  server.replaceResponse('/admin/voices', 500)
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  const changed = await findRow('Bella')
  expect(server.requests.find(({ method }) => method === 'PUT')).toMatchObject({
    path: '/admin/voices/1',
    body: { name: ' Bella', gender: 'female', accent: 'American', is_active: true },
  })

  await user.click(changed.getByRole('button', { name: 'Xóa' }))
  await user.click(screen.getByRole('button', { name: 'Xác nhận xóa' }))
  await waitForToast('Không thể xóa giọng đọc có audio đã được sử dụng')
  expect(screen.getByRole('dialog')).toBeVisible()
})

test('shows the statistics of the voices', async () => {
  server.replaceResponse('/admin/voices/stats', 200, {
    total: 10,
    active: 7,
    inactive: 3,
    with_audios: 8,
    without_audios: 2,
    by_gender: { male: 4, female: 5, neutral: 1 },
  })
  renderAt('/admin/voices', <AdminVoiceListPage />)
  const panel = (await screen.findByText('Thống kê giọng đọc')).closest('section')
  expect(panel).toHaveTextContent('10Tổng số giọng đọc7Đang hoạt động3Đã tắt8Có audio')
  expect(panel).toHaveTextContent('4Nam5Nữ1Trung tính')
  expect(panel).toHaveTextContent('Có audio: 8Không có audio: 2')
  expect(screen.getByTitle('Có audio: 8')).toHaveStyle({ width: '80%' })
})

test('disables editing a voice while its status is being changed, and updates the statistics', async () => {
  const user = renderAt('/admin/voices', <AdminVoiceListPage />)
  const row = await findRow('Anna')
  const release = server.holdResponses('toggle-active')
  await user.click(row.getByRole('button', { name: 'Hoạt động' }))
  expect(row.getByRole('button', { name: 'Chỉnh sửa' })).toBeDisabled()
  await release()
  await waitForStatistics('3Đã tắt')
  const now = await findRow('Anna')
  await user.click(now.getByRole('button', { name: 'Chỉnh sửa' }))
  expect(screen.getByLabelText('Kích hoạt')).not.toBeChecked()
  await user.click(screen.getByLabelText('Kích hoạt'))
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await waitForStatistics('2Đã tắt')

  const unusedVoice = await findRow('Grace')
  await user.click(unusedVoice.getByRole('button', { name: 'Xóa' }))
  await user.click(screen.getByRole('button', { name: 'Xác nhận xóa' }))
  await waitForStatistics('19Tổng số giọng đọc')
})
