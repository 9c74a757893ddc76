import { screen, waitFor, within } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { taskProgresses } from '#server/exercises/tasks'
import AdminTaskProgressPage from './AdminTaskProgressPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('admin')
})

const press = (name: string) => screen.findByRole('button', { name })
const show = () =>
  renderAt(
    '/admin/tasks/1',
    <Routes>
      <Route path="/admin/tasks/:taskId" element={<AdminTaskProgressPage />} />
    </Routes>,
  )
const steps = () =>
  taskProgresses(server.store)
    .filter(({ task_id }) => task_id === 1)
    .toSorted((a, b) => a.order - b.order)

test('steps are written by type, and keep what a failed save had', async () => {
  const before = steps().length
  const user = show()
  await user.click(await press('Tạo mới'))
  await user.click(await press('Thêm mới'))
  await screen.findByText('Loại Task là bắt buộc')
  const type = screen.getByLabelText('Loại tác vụ')
  await user.selectOptions(type, 'Hướng dẫn, Gợi ý')
  await user.type(screen.getByLabelText('Tiêu đề'), 'Watch first')
  await user.selectOptions(type, 'Video Hướng dẫn')
  await user.type(screen.getByLabelText('URL Video'), 'https://example.com/video')
  const order = screen.getByLabelText(/^Thứ tự/)
  await user.clear(order)
  await user.type(order, '-1')
  await user.click(await press('Thêm mới'))
  await screen.findByText('Thứ tự phải là số dương')
  await user.clear(order)
  const refusal = server.answer('/admin/tasks/1/progresses', 500)
  await user.click(await press('Thêm mới'))
  await screen.findAllByText('Không thể lưu tác vụ')
  refusal.mockRestore()
  await user.click(await press('Thêm mới'))
  expect(await screen.findByRole('link', { name: 'https://example.com/video' })).toBeVisible()
  await waitFor(() => expect(screen.queryByText('Không thể lưu tác vụ')).toBeNull())
  expect(steps().at(-1)).toMatchObject({
    type: 'video',
    name: 'Watch first',
    is_active: true,
    order: before + 1,
  })
})

test('steps change places together, are copied, and leave in numbers', async () => {
  const [first, second, ...others] = steps().map(({ id }) => id)
  const user = show()
  await user.click(await press('Sắp xếp thứ tự'))
  await user.click(screen.getAllByRole('button', { name: 'Di chuyển xuống' })[0]!)
  await user.click(await press('Lưu thứ tự'))
  await screen.findByText('Thứ tự tác vụ đã được cập nhật thành công')
  expect(steps().map(({ id }) => id)).toEqual([second, first, ...others])
  expect(steps().map(({ order }) => order)).toEqual([1, 2, 3, 4, 5])

  await waitFor(() => expect(screen.getAllByRole('row')[1]).toHaveTextContent('listen_repeat'))
  await user.click(screen.getAllByRole('button', { name: 'Nhân bản' })[0]!)
  await screen.findByText('Tác vụ đã được nhân bản thành công')
  expect(steps().at(-1)).toMatchObject({ sentence_id: steps()[0]!.sentence_id, order: 6 })

  await user.click(await screen.findByRole('button', { name: /^STT/ }))
  expect(screen.getByRole('columnheader', { name: /^STT/ })).toHaveAttribute(
    'aria-sort',
    'descending',
  )
  const [, last, beforeLast] = screen.getAllByRole('row')
  for (const row of [last!, beforeLast!]) await user.click(within(row).getByRole('checkbox'))
  await user.click(await press('Xóa (2)'))
  await user.click(await press('Xác nhận xóa'))
  await screen.findByText('2 tác vụ đã được xóa thành công')
  await waitFor(() => expect(steps()).toHaveLength(4))

  await user.type(screen.getByLabelText('Tìm kiếm'), 'listen, then')
  await screen.findByText('Listen, then speak')
  await waitFor(async () => expect(await press('Sắp xếp thứ tự')).toBeDisabled())
})

test('what was saved shows and stays, also when the steps can’t be loaded again', async () => {
  const user = show()
  await screen.findByText('Listen, then speak')
  server.refuseLoads()
  const rowOf = async (text: string) => within((await screen.findByText(text)).closest('tr')!)
  const edit = async (text: string, label: string, value: string) => {
    await user.click((await rowOf(text)).getByRole('button', { name: 'Sửa' }))
    const field = screen.getAllByLabelText(label)[0]!
    await user.clear(field)
    await user.type(field, value)
    await user.click(await press('Cập nhật'))
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  }
  await edit('Listen, then speak', 'Tiêu đề', 'Speak')
  await edit('Speak', 'Mô tả', 'Now')
  const saved = { name: 'Speak', description: 'Now' }
  await waitFor(() => expect(steps()[0]).toMatchObject(saved))

  await user.click(await press('Sắp xếp thứ tự'))
  await user.click(screen.getAllByRole('button', { name: 'Di chuyển xuống' })[0]!)
  await user.click(await press('Lưu thứ tự'))
  await waitFor(() => expect(steps()[1]).toMatchObject(saved))
  await edit('Speak', 'Mô tả', 'Again')
  expect(steps()[1]).toMatchObject({ name: 'Speak', description: 'Again' })
  const { length } = steps()
  await user.click((await rowOf('Speak')).getByRole('button', { name: 'Xóa' }))
  await user.click(await press('Xác nhận xóa'))
  await waitFor(() => expect(steps()).toHaveLength(length - 1))
  await waitFor(() => expect(screen.queryAllByRole('row')).toHaveLength(length))
  expect(screen.queryByText('Speak')).toBeNull()
})

test('a copy whose answer got lost shows, and so does what was said about it', async () => {
  const user = show()
  const copy = (await screen.findAllByRole('button', { name: 'Nhân bản' }))[0]!
  const { length } = screen.getAllByRole('row')
  server.loseResponses()
  await user.click(copy)
  await waitFor(() => expect(screen.getAllByRole('row')).toHaveLength(length + 1))
  expect(screen.getByText(/^Không thể nhân bản tác vụ/)).toBeVisible()
})
