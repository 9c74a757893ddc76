/*
 * Tests the page behind a reset link in its two stages: the check of the link, and the form for
 * the new password. Each test gets a new local server. Most replace its responses before
 * rendering, because the link is checked as soon as the page opens. Tests that submit the form
 * change the response in between.
 */
import { act, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { changeLanguage } from '@/i18n'
import { connectLocalServer } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import ResetPasswordPage from './ResetPasswordPage'

const address = '/reset-password?token=t&email=a@b.c'
let server: ReturnType<typeof connectLocalServer>

beforeEach(() => {
  server = connectLocalServer()
})

/**
 * Gives the same response to every path until it is called again. It builds a new `Response` for
 * each request, because a body can be read only once. `server.requests` is still filled, as the
 * tests that count requests rely on.
 */
const respondWith = (status: number, body: object) =>
  vi.spyOn(server.app, 'fetch').mockImplementation(() => Response.json(body, { status }))

const findSubmitButton = () => screen.findByRole('button', { name: 'Đặt lại mật khẩu' })
const findInvalidLinkText = () => screen.findByText('Liên kết này không hợp lệ hoặc đã hết hạn')
/**
 * Uses `query`, which returns null instead of throwing, so a test can also assert that the button
 * is missing.
 */
const querySkipButton = () => screen.queryByRole('button', { name: 'Bỏ qua xác minh (Debug Mode)' })

test('rejects a link that lacks the e-mail address, and sends no request', async () => {
  renderAt('/reset-password?token=t', <ResetPasswordPage />)
  await findInvalidLinkText()
  expect(server.requests).toEqual([])
})

// A 404 is taken as "no such check" and opens the form, whereas the 500 in a later test counts as
// an invalid link.
test('accepts every link if the server cannot check links', async () => {
  respondWith(404, {})
  renderAt(address, <ResetPasswordPage />)
  await findSubmitButton()
})

test('tells password managers which account the new password belongs to', async () => {
  respondWith(200, { valid: true })
  renderAt(address, <ResetPasswordPage />)
  const { form } = await screen.findByLabelText<HTMLInputElement>('Mật khẩu mới')
  expect(form!.querySelector('[autocomplete=username]')).toHaveValue('a@b.c')
})

test('does not offer to skip the link check when the server responds with an error', async () => {
  respondWith(500, { message: 'Broken' })
  renderAt(address, <ResetPasswordPage />)
  await findInvalidLinkText()
  expect(querySkipButton()).toBeNull()
})

test('offers to skip the link check when the server cannot be reached', async () => {
  // Must happen before rendering, or the link check would still reach the server.
  server.goOffline()
  const user = renderAt(address, <ResetPasswordPage />)
  await screen.findByText('Lỗi mạng. Vui lòng kiểm tra kết nối')
  await user.click(querySkipButton()!)
  // The network error stays visible after the skip, next to the form that now appears.
  expect(screen.getByRole('alert')).toHaveTextContent('Lỗi mạng. Vui lòng kiểm tra kết nối')
  await findSubmitButton()
})

test('reports that the passwords differ before it reports that they are too short, and sends no request', async () => {
  respondWith(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  const button = await findSubmitButton()
  const [first, second] = [
    screen.getByLabelText('Mật khẩu mới'),
    screen.getByLabelText('Xác nhận mật khẩu'),
  ]
  // Otherwise the browser's own length check would block the form first.
  for (const field of [first, second]) field.removeAttribute('minlength')
  // "short" and "shor" break both rules, so this shows which one is reported first. Typing "t"
  // later appends to the field: the passwords then match, but have only 5 of the 8 characters.
  await user.type(first, 'short')
  await user.type(second, 'shor')
  await user.click(button)
  expect(screen.getByText('Mật khẩu không khớp')).toBeVisible()
  await user.type(second, 't')
  await user.click(button)
  expect(screen.getByText('Mật khẩu phải có ít nhất 8 ký tự')).toBeVisible()
  // The only request is the link check, so neither click sent the form.
  expect(server.requests.map((request) => request.path)).toEqual(['/verify-reset-token'])
})

/**
 * Fills in the form and returns a function that submits it. The pause lets a test call
 * `respondWith` again, so that the link check succeeds and the reset itself gets another response.
 */
async function setPassword() {
  respondWith(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  await user.type(await screen.findByLabelText('Mật khẩu mới'), 'new password')
  await user.type(screen.getByLabelText('Xác nhận mật khẩu'), 'new password')
  return async () => user.click(await findSubmitButton())
}

test.each(['email', 'password'])('shows a server error about the %s', async (field) => {
  const submit = await setPassword()
  respondWith(422, { errors: { [field]: ['Không hợp lệ'] } })
  await submit()
  expect(await screen.findByText('Không hợp lệ')).toBeVisible()
})

// The empty body is the case without a sign-in. The success text appears first and the address
// changes later, hence `waitFor`.
test('opens the sign-in page after a reset that doesn’t sign the user in', async () => {
  const submit = await setPassword()
  respondWith(200, {})
  await submit()
  expect(await screen.findByText('Đăng ký thành công')).toBeVisible()
  await waitFor(() => expect(currentAddress()).toBe('/login'))
})

test('checks the link again after a language change, and keeps the typed password', async () => {
  respondWith(200, { valid: true })
  const user = renderAt(address, <ResetPasswordPage />)
  await findSubmitButton()
  await user.type(screen.getByLabelText('Mật khẩu mới'), 'new password')
  // `act` lets React finish the renders and effects that the new language causes before the
  // assertions run.
  await act(() => changeLanguage('en'))
  expect(screen.getByLabelText('New Password')).toHaveValue('new password')
  // One check from opening the page and one from the language change. The kept password shows that
  // the form's state survives the second check.
  expect(server.requests).toHaveLength(2)
})
