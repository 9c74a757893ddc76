/*
 * Renders the reward form alone, without a list around it, to check its picture errors and the
 * initial state of its checkbox.
 */
import { screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { renderAt } from '@/testing/render'
import { AdminRewardForm } from './AdminRewardForm'

test('still requires a picture after a file of the wrong type was refused', async () => {
  renderAt('/', <AdminRewardForm onSaved={() => {}} onCancel={() => {}} />)
  // By default user-event drops files that don't match the input's accept attribute, and the
  // form's own check would never run.
  const user = userEvent.setup({ applyAccept: false })
  const picture = screen.getByLabelText(/^Hình ảnh phần thưởng/, { selector: 'input' })
  await user.upload(picture, new File(['a'], 'a.txt', { type: 'text/plain' }))
  await screen.findByText('Vui lòng chọn file hình ảnh')
  await user.type(screen.getByLabelText('Giá (coins) *'), '5')
  await user.click(screen.getByRole('button', { name: 'Tạo phần thưởng' }))
  await screen.findByText('Hình ảnh là bắt buộc cho phần thưởng mới')
  // The refusal has to go on submit, since it takes the place of the "required" message.
  expect(screen.queryByText('Vui lòng chọn file hình ảnh')).toBeNull()
})

test('keeps an active reward active in the form when learners can’t buy it', () => {
  // The two flags differ on purpose: the checkbox must follow is_active.
  const reward = { id: 1, name: 'Pháo hoa', is_active: true, is_available: false }
  renderAt('/', <AdminRewardForm reward={reward} onSaved={() => {}} onCancel={() => {}} />)
  expect(screen.getByRole('checkbox')).toBeChecked()
})
