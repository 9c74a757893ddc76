import { screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { chooseLesson } from '@/testing/lessons'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { waitForToast } from '@/testing/toasts'
import AdminTaskListPage from './AdminTaskListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  server.requests.length = 0
})

const findButton = (name: string) => screen.findByRole('button', { name })

test('keeps the form’s values when saving a task fails, and asks before deleting a task', async () => {
  const user = renderAt('/admin/tasks', <AdminTaskListPage />)
  await user.click(await findButton('Tạo mới'))
  await user.type(screen.getByLabelText('Tên *'), 'At the zoo')
  const refusal = server.replaceResponse('/admin/tasks', 500)
  await user.click(await findButton('Thêm Nhiệm vụ'))
  await waitForToast('Lỗi khi cập nhật nhiệm vụ')
  expect(screen.getByLabelText('Tên *')).toHaveValue('At the zoo')
  refusal.mockRestore()
  await user.click(await findButton('Thêm Nhiệm vụ'))
  const row = await findRow('At the zoo')

  await user.click(screen.getAllByRole('button', { name: 'Sửa' }).at(-1)!)
  await waitFor(() => expect(screen.getByLabelText('Tên *')).toHaveValue('Greetings'))
  await user.click(row.getByRole('button', { name: 'Sửa' }))
  const name = await screen.findByDisplayValue('At the zoo')
  await user.type(name, ' 2')
  await user.click(await findButton('Cập nhật Nhiệm vụ'))
  await waitForToast('Cập nhật nhiệm vụ thành công')
  const changed = await findRow('At the zoo 2')

  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(false)
  await user.click(changed.getByRole('button', { name: 'Xóa' }))
  expect(server.requests.some(({ method }) => method === 'DELETE')).toBe(false)
  confirm.mockReturnValue(true)
  const offline = server.goOffline()
  await user.click(changed.getByRole('button', { name: 'Xóa' }))
  await waitForToast('Không thể xóa nhiệm vụ')
  offline.mockRestore()
  await user.click(changed.getByRole('button', { name: 'Xóa' }))
  await waitFor(() => expect(screen.queryByText('At the zoo 2')).toBeNull())
})

test.each([
  ['in `sentences`', (rows: object[]) => ({ sentences: rows, data: [] })],
  ['without an object around them', (rows: object[]) => rows],
])('lists the sentences for new tasks if the server sends them %s', async (_, createResponse) => {
  const body = createResponse([{ id: 1, name: 'Good night.', level: 'A1' }])
  server.replaceResponse('/admin/sentences', 200, body)
  const user = renderAt('/admin/tasks', <AdminTaskListPage />)
  await user.click(await findButton('Gen AI'))
  await screen.findByRole('checkbox', { name: 'Good night.' })
})

test('generates tasks for a lesson and keeps selected sentences when the level changes', async () => {
  const user = renderAt('/admin/tasks', <AdminTaskListPage />)
  await user.click(await findButton('Gen AI'))
  const dialog = within(screen.getByRole('dialog'))
  const make = dialog.getByRole('button', { name: 'Tạo nhiệm vụ' })
  expect(make).toBeDisabled()
  await chooseLesson(user)
  await user.click(dialog.getByRole('button', { name: 'Thay đổi' }))
  expect(make).toBeDisabled()
  await user.click(dialog.getByRole('button', { name: 'Greetings: New words' }))
  await user.type(dialog.getByLabelText('Tên nhiệm vụ *'), 'Sports')
  await user.click(await dialog.findByRole('button', { name: 'Chọn tất cả' }))
  const countOfA1 = Number(dialog.getByText(/^Đã chọn: \d/).textContent.match(/\d+/)![0])
  expect(countOfA1).toBeGreaterThan(0)
  await user.dblClick(dialog.getAllByRole('checkbox')[0]!) // removes a sentence and adds it again
  await user.selectOptions(dialog.getByLabelText('Cấp độ'), 'A2')
  await user.click(await dialog.findByRole('button', { name: 'Chọn tất cả' }))
  await user.click(await dialog.findByRole('button', { name: 'Bỏ chọn tất cả' }))
  expect(dialog.queryAllByRole('checkbox', { checked: true })).toEqual([])
  expect(dialog.getByText(`Đã chọn: ${countOfA1} mẫu câu`)).toBeVisible()

  const refusal = server.replaceResponse('/admin/chatgpt/generate-tasks', 500, {
    error: 'Hết hạn mức',
  })
  await user.click(make)
  await waitForToast('Hết hạn mức')
  refusal.mockRestore()
  await user.click(make)
  await screen.findByText('[AI] Sports 1')
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(server.requests.findLast(({ method }) => method === 'POST')!.body).toEqual({
    lesson_id: 2,
    topic: 'Sports',
    level: 'A2',
    task_count: 1,
    study_time: 15,
    sentence_id: expect.any(Array),
  })
})

test('generates steps for the task in whose row the dialog was opened', async () => {
  const user = renderAt('/admin/tasks', <AdminTaskListPage />)
  const row = (await screen.findByText('Greetings')).closest('tr')!
  await user.click(within(row).getByRole('button', { name: 'Tạo Nhiệm vụ bằng AI' }))
  await chooseLesson(user)
  await user.selectOptions(screen.getByLabelText(/AI Provider/), 'gemini')
  await user.type(screen.getByLabelText('Tên nhiệm vụ *'), 'Sports')
  const dialog = within(screen.getByRole('dialog'))
  const refusal = server.replaceResponse('/admin/sentences', 500)
  await user.type(dialog.getByLabelText('Tìm kiếm'), 'hanoi')
  await dialog.findByText('Không thể tải danh sách mẫu câu')
  refusal.mockRestore()
  await user.click(dialog.getByRole('button', { name: 'Thử lại' }))
  await waitFor(() => expect(dialog.getAllByRole('checkbox')).toHaveLength(1))
  await user.click(await findButton('Tạo nhiệm vụ'))
  await waitForToast('Tạo nhiệm vụ bằng Gemini thành công')
  expect(server.requests.findLast(({ method }) => method === 'POST')).toMatchObject({
    path: '/admin/gemini/generate-tasks',
    body: { task_id: 1 },
  })
})
