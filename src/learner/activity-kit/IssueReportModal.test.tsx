import { act, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { waitForToast } from '@/testing/toasts'
import { ActivityHeader } from './ActivityHeader'
import { IssueReporting } from './IssueReporting'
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

const descriptionField = () => screen.getByLabelText<HTMLTextAreaElement>('Mô tả vấn đề:')
const errorText = () => screen.getByRole('alert').textContent
const sentReports = () => server.requests.filter(({ path }) => path === '/issue-reports')

async function open() {
  const user = renderAt('/', <Lesson />)
  await user.click(screen.getByText('Report'))
  return { user, send: () => user.click(screen.getByRole('button', { name: 'Gửi báo cáo' })) }
}

test('shows an error for invalid text and keeps the previous text', async () => {
  const { user, send } = await open()
  await user.type(descriptionField(), '   ')
  await send()
  expect(errorText()).toBe('Vui lòng nhập mô tả vấn đề')
  await user.type(descriptionField(), '<')
  expect(errorText()).toContain('ký tự không hợp lệ')
  expect(descriptionField()).toHaveValue('   ')

  await user.clear(descriptionField())
  await user.paste('a'.repeat(495))
  descriptionField().setSelectionRange(0, 10)
  await user.paste('b'.repeat(10))
  expect(errorText()).toBe('Nội dung không được vượt quá 500 ký tự')
  expect(descriptionField()).toHaveValue('a'.repeat(495))

  // The error and the text are still there after the dialog was closed.
  await user.click(screen.getByRole('button', { name: 'Hủy' }))
  await user.click(screen.getByText('Report'))
  expect(errorText()).toBe('Nội dung không được vượt quá 500 ký tự')
  expect(descriptionField()).toHaveValue('a'.repeat(495))
  expect(sentReports()).toEqual([])
})

test('sends a report as typed, and allows a retry after a failure', async () => {
  const { user, send } = await open()
  await user.type(descriptionField(), ' 1 2{Enter}three')
  const offline = server.goOffline()
  await send()
  expect(errorText()).toContain('Có lỗi xảy ra')
  offline.mockRestore()
  await send()
  await screen.findByText(/gửi thành công/)
  expect(screen.getByRole('dialog')).toHaveFocus()
  expect(sentReports().at(-1)?.body).toMatchObject({ lesson_id: 7, content: ' 1 2\nthree' })
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  await user.click(screen.getByText('Report'))
  expect(descriptionField()).toHaveValue('')
})

test('tells the learner that a report failed after the dialog was closed, and keeps the text', async () => {
  const { user, send } = await open()
  await user.type(descriptionField(), 'No sound')
  const response = createDeferred<Response>()
  vi.spyOn(server.app, 'fetch').mockReturnValueOnce(response.promise)
  await send()
  await user.keyboard('{Escape}')
  await act(async () => response.resolve(Response.json({}, { status: 500 })))
  await waitForToast(/Có lỗi xảy ra/)
  await user.click(screen.getByText('Report'))
  expect(descriptionField()).toHaveValue('No sound')
})

test.each([
  ['the address', '/?lesson=40', 40],
  ['its content if the address names none', '/', 7],
])('reports the lesson of %s', async (_name, address, lesson_id) => {
  const user = renderAt(
    address,
    <IssueReporting>
      <ActivityHeader lessonId={7} />
    </IssueReporting>,
  )
  await user.click(screen.getByRole('button', { name: 'Báo cáo lỗi' }))
  await user.type(descriptionField(), 'No sound')
  await user.click(screen.getByRole('button', { name: 'Gửi báo cáo' }))
  await screen.findByText(/gửi thành công/)
  expect(sentReports()[0]?.body).toMatchObject({ lesson_id })
})
