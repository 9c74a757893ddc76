import { act, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { changeLanguage } from '@/i18n'
import { connectLocalServer } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import ResetPasswordPage from './ResetPasswordPage'

const address = '/reset-password?token=t&email=a@b.c'
let server: ReturnType<typeof connectLocalServer>

beforeEach(() => {
  server = connectLocalServer()
})

const respondWith = (status: number, body: object) =>
  vi.spyOn(server.app, 'fetch').mockImplementation(() => Response.json(body, { status }))

const findSubmitButton = () => screen.findByRole('button', { name: 'Đặt lại mật khẩu' })
const findInvalidLinkText = () => screen.findByText('Liên kết này không hợp lệ hoặc đã hết hạn')
const querySkipButton = () => screen.queryByRole('button', { name: 'Bỏ qua xác minh (Debug Mode)' })

test('a link without its e-mail address is invalid without asking', async () => {
  renderAt('/reset-password?token=t', <ResetPasswordPage />)
  await findInvalidLinkText()
  expect(server.requests).toEqual([])
})

test('a server without the check counts every link as valid', async () => {
  respondWith(404, {})
  renderAt(address, <ResetPasswordPage />)
  await findSubmitButton()
})

test('a refused check shows no way around it', async () => {
  respondWith(500, { message: 'Broken' })
  renderAt(address, <ResetPasswordPage />)
  await findInvalidLinkText()
  expect(querySkipButton()).toBeNull()
})

test('a check without an answer can be skipped', async () => {
  server.goOffline()
  const user = renderAt(address, <ResetPasswordPage />)
  await findInvalidLinkText()
  await user.click(querySkipButton()!)
  expect(screen.getByRole('alert')).toHaveTextContent('Lỗi mạng. Vui lòng kiểm tra kết nối')
  await findSubmitButton()
})

test('different passwords are told before short ones, and nothing is sent', async () => {
  respondWith(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  const button = await findSubmitButton()
  const [first, second] = [
    screen.getByLabelText('Mật khẩu mới'),
    screen.getByLabelText('Xác nhận mật khẩu'),
  ]
  // The browser's own length check would stop the form before the page does.
  for (const field of [first, second]) field.removeAttribute('minlength')
  await user.type(first, 'short')
  await user.type(second, 'shor')
  await user.click(button)
  expect(screen.getByText('Mật khẩu không khớp')).toBeVisible()
  await user.type(second, 't')
  await user.click(button)
  expect(screen.getByText('Mật khẩu phải có ít nhất 8 ký tự')).toBeVisible()
  expect(server.requests.map((request) => request.path)).toEqual(['/verify-reset-token'])
})

test('a refusal that concerns the link and no password is told as well', async () => {
  respondWith(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  await user.type(await screen.findByLabelText('Mật khẩu mới'), 'new password')
  await user.type(screen.getByLabelText('Xác nhận mật khẩu'), 'new password')
  respondWith(422, { errors: { email: ['Liên kết đã được dùng'] } })
  await user.click(await findSubmitButton())
  expect(await screen.findByRole('alert')).toHaveTextContent('Liên kết đã được dùng')
})

test('another language checks the link again and keeps what was typed', async () => {
  respondWith(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  await findSubmitButton()
  await user.type(screen.getByLabelText('Mật khẩu mới'), 'new password')
  await act(() => changeLanguage('en'))
  expect(screen.getByLabelText('New Password')).toHaveValue('new password')
  expect(server.requests).toHaveLength(2)
})
