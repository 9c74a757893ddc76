/*
 * Fills in the whole registration form, lets the server refuse it, and checks both the error text
 * and the scrolling to it.
 */
import { screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { connectLocalServer } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import RegisterPage from './RegisterPage'

test.each([
  [422, { message: 'Email đã được sử dụng' }, 'Email đã được sử dụng'],
  [500, {}, 'Đăng ký thất bại'],
])(
  'after a response with status %i and %j, scrolls to the text "%s"',
  async (status, body, text) => {
    // Only observes the calls. `contexts` records the element on which each call was made.
    const scroll = vi.spyOn(Element.prototype, 'scrollIntoView')
    connectLocalServer().replaceResponse('/register', status, body)
    const user = renderAt('/register', <RegisterPage />)
    await user.type(screen.getByLabelText('Họ tên của bạn'), 'An Nguyen')
    await user.type(screen.getByLabelText('Địa chỉ email'), 'a@b.c')
    // Both passwords must pass `findRegistrationError`, otherwise the form would stop before the
    // request.
    await user.type(screen.getByLabelText('Mật khẩu'), 'secret')
    await user.type(screen.getByLabelText('Xác nhận mật khẩu'), 'secret{Enter}')
    expect(await screen.findByText(text)).toBeVisible()
    expect(scroll.mock.contexts).toEqual([screen.getByRole('heading')]) // just above the text
  },
)
