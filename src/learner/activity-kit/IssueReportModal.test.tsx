import { screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { IssueReportModal } from './IssueReportModal'

function Lesson() {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Report
      </button>
      <IssueReportModal isOpen={isOpen} onClose={() => setIsOpen(false)} lessonId={7} />
    </>
  )
}

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
})

const text = () => screen.getByLabelText<HTMLTextAreaElement>('Mô tả vấn đề:')
const error = () => screen.getByRole('alert').textContent
const sent = () => server.requests.filter(({ path }) => path === '/issue-reports')

async function open() {
  const user = renderAt('/', <Lesson />)
  await user.click(screen.getByText('Report'))
  return { user, send: () => user.click(screen.getByRole('button', { name: 'Gửi báo cáo' })) }
}

test('a text that is not allowed is refused with its reason, and the old one stays', async () => {
  const { user, send } = await open()
  await user.type(text(), '   ')
  await send()
  expect(error()).toBe('Vui lòng nhập mô tả vấn đề')
  await user.type(text(), '<')
  expect(error()).toContain('ký tự không hợp lệ')
  expect(text()).toHaveValue('   ')

  await user.clear(text())
  await user.paste('a'.repeat(495))
  text().setSelectionRange(0, 10)
  await user.paste('b'.repeat(10))
  expect(error()).toBe('Nội dung không được vượt quá 500 ký tự')
  expect(text()).toHaveValue('a'.repeat(495))

  // The reason and the text are still there after another look at the lesson.
  await user.click(screen.getByRole('button', { name: 'Hủy' }))
  await user.click(screen.getByText('Report'))
  expect(error()).toBe('Nội dung không được vượt quá 500 ký tự')
  expect(text()).toHaveValue('a'.repeat(495))
  expect(sent()).toEqual([])
})

test('a report is sent as typed, and a failed one can be sent again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const { user, send } = await open()
  await user.type(text(), ' 1 2{Enter}three')
  const offline = server.goOffline()
  await send()
  expect(error()).toContain('Có lỗi xảy ra')
  offline.mockRestore()
  await send()
  await screen.findByText(/gửi thành công/)
  expect(sent().at(-1)?.body).toMatchObject({ lesson_id: 7, content: ' 1 2\nthree' })
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  await user.click(screen.getByText('Report'))
  expect(text()).toHaveValue('')
})
