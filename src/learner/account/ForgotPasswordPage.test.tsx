/*
 * Runs the page against a local server whose reply to `/forgot-password` is replaced, then checks
 * which text the user gets to see.
 */
import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { connectLocalServer } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import ForgotPasswordPage from './ForgotPasswordPage'

// A 200 alone isn't success, because the body's `status` decides. The 422 row shows that the
// server's field error wins over the "account not found" text, which the 404 row gets.
test.each([
  [200, { status: 'success' }, 'Hướng dẫn đặt lại mật khẩu đã được gửi đến email của bạn'],
  [200, { status: 'failed' }, 'Lỗi khi gửi yêu cầu. Vui lòng thử lại sau'],
  [404, {}, 'Không tìm thấy tài khoản với địa chỉ email này'],
  [422, { errors: { email: ['Email bị khóa'] } }, 'Email bị khóa'],
  [429, {}, 'Lỗi máy chủ. Vui lòng thử lại sau'],
])('after a response with status %i and %j, shows "%s"', async (status, body, text) => {
  connectLocalServer().replaceResponse('/forgot-password', status, body)
  const user = renderAt('/forgot-password', <ForgotPasswordPage />)
  await user.type(screen.getByLabelText('Địa chỉ email'), 'a@b.c{Enter}')
  expect(await screen.findByText(text)).toBeVisible()
})
