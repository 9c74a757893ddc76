import { screen, waitFor, within } from '@testing-library/react'
import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { waitForToast } from '@/testing/toasts'
import AdminVocabularyCategoryListPage from './AdminVocabularyCategoryListPage'

async function beginCategory() {
  const server = connectLocalServer()
  await signInAs('admin')
  const user = renderAt('/admin/vocabulary-categories', <AdminVocabularyCategoryListPage />)
  const press = (name: string) => user.click(screen.getByRole('button', { name }))
  await user.click(await screen.findByRole('button', { name: 'Thêm danh mục mới' }))
  return { server, user, press }
}

test('creates a category, filters the list, and shows an error when deleting fails', async () => {
  const { server, user, press } = await beginCategory()
  const [name, translation] = screen.getAllByLabelText(/^Tên danh mục \*/)
  await user.type(name!, 'Sea animals')
  await user.type(translation!, 'Động vật biển')
  await user.clear(screen.getByLabelText('Thứ tự'))
  await user.click(screen.getByLabelText('Kích hoạt'))
  await press('Tạo mới')
  const row = (await screen.findByText('sea-animals')).closest('tr')!
  expect(row).toHaveTextContent('Vô hiệu hóa0')

  // Clear the search before its delayed request is sent.
  await user.type(screen.getByRole('searchbox'), 'fish')
  await press('Xóa bộ lọc')
  expect(screen.getByRole('searchbox')).toHaveValue('')

  await user.selectOptions(screen.getByLabelText('Trạng thái'), 'Vô hiệu hóa')
  await waitFor(() => expect(screen.getAllByRole('row')).toHaveLength(2))
  await user.click(within(screen.getAllByRole('row')[1]!).getByRole('button', { name: 'Xóa' }))
  server.goOffline()
  await press('Xác nhận xóa')
  expect(await screen.findByText(/^Không thể xóa danh mục/)).toBeVisible()
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('shows the new category after a lost response and advises to check the list before trying again', async () => {
  const { server, user, press } = await beginCategory()
  for (const field of screen.getAllByLabelText(/^Tên danh mục \*/)) await user.type(field, 'Fish')
  const losing = server.loseResponses()
  await press('Tạo mới')
  await screen.findByText(/Hãy xem danh sách trước khi thử lại/)
  const row = await findRow('fish')
  await press('Hủy')
  await user.click(row.getByRole('button', { name: 'Xóa' }))
  await press('Xác nhận xóa')
  await waitFor(() => expect(screen.queryByText('fish')).toBeNull())
  losing.mockRestore()
})

test('reports a new category as saved when the list fails to reload', async () => {
  const { server, user, press } = await beginCategory()
  for (const field of screen.getAllByLabelText(/^Tên danh mục \*/)) await user.type(field, 'Fish')
  server.refuseLoads()
  await press('Tạo mới')
  await waitForToast('Đã lưu, nhưng chưa tải lại được danh sách.')
  expect(screen.getAllByRole('row').length).toBeGreaterThan(2)
})
