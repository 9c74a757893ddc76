import { screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { waitForToast } from '@/testing/toasts'
import { segments } from '#server/exercises/writings'
import AdminWritingExerciseDetailPage from './AdminWritingExerciseDetailPage'
import { fetchAdminWritingSegments } from './service'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

const openPage = (address: string) =>
  renderAt(
    address,
    <Routes>
      <Route path="/admin/writing" element="The list" />
      <Route path="/admin/writing/:id" element={<AdminWritingExerciseDetailPage />} />
    </Routes>,
  )
const findButton = (name: string) => screen.findByRole('button', { name })

test('closes the form after creating or editing a sentence, even when the list fails to reload', async () => {
  const user = openPage('/admin/writing/1')
  await user.click(await findButton('Add Segment'))
  await user.type(screen.getByLabelText('Văn bản tiếng Anh *'), '  See you! ')
  await user.click(await findButton('Tạo'))
  await screen.findByText('Văn bản tiếng Việt là bắt buộc')
  await user.type(screen.getByLabelText('Văn bản tiếng Việt *'), 'Hẹn gặp lại!')
  const order = screen.getByLabelText('Thứ tự')
  await user.type(order, '-1')
  await user.click(await findButton('Tạo'))
  await user.clear(order)

  const failingLoads = server.refuseLoads()
  await user.click(await findButton('Tạo'))
  await waitForToast('Phụ đề đã được tạo thành công')
  await waitForToast('Đã lưu, nhưng chưa tải lại được danh sách.')
  expect(screen.queryByRole('button', { name: 'Tạo' })).toBeNull()
  expect(currentAddress()).toBe('/admin/writing/1')

  failingLoads.mockRestore()
  await user.click((await screen.findAllByRole('button', { name: 'Quick Edit' }))[0]!)
  const text = await screen.findByLabelText('Văn bản tiếng Anh *')
  await user.clear(text)
  await user.type(text, 'Corrected.')
  server.refuseLoads()
  await user.click(await findButton('Update Subtitle'))
  await screen.findByText('Corrected.', { selector: 'td' })
  failingLoads.mockRestore()

  const { data } = await fetchAdminWritingSegments('1')
  expect(data.at(-1)).toMatchObject({
    english_text: 'See you!',
    vietnamese_text: 'Hẹn gặp lại!',
    order: data.length,
  })
  expect(data.filter(({ english_text }) => english_text === 'See you!')).toHaveLength(1)
})

test('shows the times of a sentence, and deletes it', async () => {
  segments(server.store).update(1, { start_time: 5, end_time: 65 })
  const user = openPage('/admin/writing/1')
  await screen.findByText('0:05 - 1:05')
  await user.click((await screen.findAllByRole('button', { name: 'Delete' }))[0]!)
  await user.click(await findButton('Xác nhận xóa'))
  await waitForToast('Subtitle deleted successfully')
  const deletion = { method: 'DELETE', path: '/admin/writings/1/segments/1' }
  expect(server.requests).toContainEqual(expect.objectContaining(deletion))
})

test('replaces the page with the list in the browser’s history when the exercise fails to load', async () => {
  const before = window.history.length
  openPage('/admin/writing/99')
  await waitForToast('Failed to load writing data')
  await screen.findByText('The list')
  await waitFor(() => expect(currentAddress()).toBe('/admin/writing'))
  expect(window.history.length).toBe(before)
})
