import { screen, within } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { chooseLesson } from '@/testing/lessons'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { waitForToast } from '@/testing/toasts'
import AdminFlashcardSetListPage from './AdminFlashcardSetListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  server.requests.length = 0
})

const findButton = (name: string) => screen.findByRole('button', { name })

test('adds a generated flashcard set to the list when its dialog was closed during the request', async () => {
  const user = renderAt('/admin/flashcards', <AdminFlashcardSetListPage />)
  await user.selectOptions(screen.getByLabelText('Trạng Thái'), 'Đang hoạt động')
  await user.click(await findButton('Gen AI'))
  const dialog = () => within(screen.getByRole('dialog', { name: 'Tạo Bộ Thẻ Ghi Nhớ bằng AI' }))
  await user.type(dialog().getByLabelText('Tên Bộ Thẻ *'), 'Thể thao')
  await user.type(dialog().getByLabelText('Mô Tả'), 'Bóng đá')
  await user.clear(dialog().getByLabelText('Số Lượng Từ Vựng'))
  await user.type(dialog().getByLabelText('Số Lượng Từ Vựng'), '51')
  await user.click(await findButton('Tạo bằng AI'))
  await dialog().findByText('Số lượng từ vựng phải từ 1 đến 50')
  await user.type(dialog().getByLabelText('Số Lượng Từ Vựng'), '{Backspace}0')

  dialog().getByLabelText('Bài Học *').focus()
  await user.keyboard('{Enter}')
  await screen.findByLabelText('Tìm kiếm bài học')
  await user.keyboard('{Escape}')
  await user.click(await findButton('Chọn'))
  await chooseLesson(user)
  expect(dialog().getByLabelText('Bài Học *')).toHaveValue('Greetings: New words')
  const refusal = server.replaceResponse('/admin/chatgpt/generate-flashcards', 422, {
    errors: { prompt: ['Chủ đề quá ngắn'] },
  })
  await user.click(await findButton('Tạo bằng AI'))
  await dialog().findByText('Chủ đề quá ngắn')
  refusal.mockRestore()
  await user.selectOptions(dialog().getByLabelText(/AI Provider/), 'gemini')
  const path = '/admin/gemini/generate-flashcards'
  for (const error of ['Hết hạn mức', undefined]) {
    const failure = server.replaceResponse(path, 200, { data: { success: false, error } })
    await user.click(await findButton('Tạo bằng AI'))
    await waitForToast(error ?? 'Không thể tạo bộ thẻ ghi nhớ')
    failure.mockRestore()
  }
  const release = server.holdResponses('generate-flashcards')
  await user.click(await findButton('Tạo bằng AI'))
  expect(dialog().getByRole('button', { name: 'Hủy' })).toBeEnabled()
  await user.click(await findButton('Đóng'))
  expect(screen.queryByRole('dialog')).toBeNull()
  await release()
  await screen.findByText('[AI] Thể thao')
  await user.click(await findButton('Gen AI'))
  expect(dialog().getByLabelText('Tên Bộ Thẻ *')).toHaveValue('')
  expect(server.requests.findLast((request) => request.path === path)!.body).toEqual({
    prompt: 'Thể thao\nBóng đá',
    lesson_id: 2,
    count: 50,
    level: 'A1',
    is_active: true,
  })
})
