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

const answer = (status: number, body: object) =>
  vi.spyOn(server.app, 'fetch').mockImplementation(() => Response.json(body, { status }))

const form = () => screen.findByRole('button', { name: 'Đặt lại mật khẩu' })
const invalidLink = () => screen.findByText('Liên kết này không hợp lệ hoặc đã hết hạn')
const skip = () => screen.queryByRole('button', { name: 'Bỏ qua xác minh (Debug Mode)' })

test('a link without its e-mail address is invalid without asking', async () => {
  renderAt('/reset-password?token=t', <ResetPasswordPage />)
  await invalidLink()
  expect(server.requests).toEqual([])
})

test('a server without the check counts every link as valid', async () => {
  answer(404, {})
  renderAt(address, <ResetPasswordPage />)
  await form()
})

test('a refused check shows no way around it', async () => {
  answer(500, { message: 'Broken' })
  renderAt(address, <ResetPasswordPage />)
  await invalidLink()
  expect(skip()).toBeNull()
})

test('a check without an answer can be skipped', async () => {
  server.goOffline()
  const user = renderAt(address, <ResetPasswordPage />)
  await invalidLink()
  await user.click(skip()!)
  expect(screen.getByRole('alert')).toHaveTextContent('Lỗi mạng. Vui lòng kiểm tra kết nối')
  await form()
})

test('different passwords are told before short ones, and nothing is sent', async () => {
  answer(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  const button = await form()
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
  answer(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  await user.type(await screen.findByLabelText('Mật khẩu mới'), 'new password')
  await user.type(screen.getByLabelText('Xác nhận mật khẩu'), 'new password')
  answer(422, { errors: { email: ['Liên kết đã được dùng'] } })
  await user.click(await form())
  expect(await screen.findByRole('alert')).toHaveTextContent('Liên kết đã được dùng')
})

test('another language checks the link again and keeps what was typed', async () => {
  answer(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  await form()
  await user.type(screen.getByLabelText('Mật khẩu mới'), 'new password')
  await act(() => changeLanguage('en'))
  expect(screen.getByLabelText('New Password')).toHaveValue('new password')
  expect(server.requests).toHaveLength(2)
})
