import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { ApiFailure } from '@/api/client'
import { seeToast } from '@/testing/toasts'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { failureToasts, useRecordForm } from './useRecordForm'

const errors = {
  slug: ['Slug đã có'],
  'recipients.1': ['Địa chỉ thứ hai sai'],
  name: ['Tên quá dài', 'Tên đã có'],
}

function Campaign() {
  const form = useRecordForm({
    initial: { name: 'A', recipients: 'a@example.com' },
    save: () => Promise.reject(new ApiFailure('Refused', { status: 422, data: { errors } })),
    onSaved() {},
    ...failureToasts,
  })
  return (
    <Form onSubmit={form.submit}>
      <TextField label="Người nhận" {...form.field('recipients')} />
      <TextField label="Tên" {...form.field('name')} />
      <button type="submit">Gửi</button>
    </Form>
  )
}

test('a refusal stands beside its fields, the first of which gets the focus, and the rest in the toast', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  render(<Campaign />)
  await userEvent.click(screen.getByRole('button', { name: 'Gửi' }))
  await seeToast('Vui lòng kiểm tra lại thông tin')
  await seeToast('Slug đã có')
  const recipients = screen.getByLabelText('Người nhận')
  expect(recipients).toHaveAccessibleDescription('Địa chỉ thứ hai sai')
  expect(recipients).toHaveFocus()
  expect(screen.getByLabelText('Tên')).toHaveAccessibleDescription('Tên quá dài Tên đã có')
})
