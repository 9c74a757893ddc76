import { screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { seeToast } from '@/testing/toasts'
import AdminSubscriptionListPage from './AdminSubscriptionListPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

test('a refused extension keeps its values for the next row, a done one does not', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const user = renderAt('/admin/subscriptions', <AdminSubscriptionListPage />)
  const extend = async (row: number) => {
    await user.click((await screen.findAllByRole('button', { name: 'Gia hạn' }))[row]!)
    return within(screen.getByRole('dialog'))
  }
  let dialog = await extend(0)
  await user.clear(dialog.getByLabelText('Số ngày gia hạn'))
  await user.type(dialog.getByLabelText('Lý do gia hạn'), 'Bù ngày nghỉ')
  await user.click(dialog.getByRole('button', { name: 'Gia hạn' }))
  await seeToast('Không thể gia hạn đăng ký')
  expect(server.requests.at(-1)!.body).toEqual({ days: 0, reason: 'Bù ngày nghỉ' })
  await user.click(dialog.getByRole('button', { name: 'Hủy' }))

  dialog = await extend(1)
  expect(dialog.getByLabelText('Lý do gia hạn')).toHaveValue('Bù ngày nghỉ')
  await user.clear(dialog.getByLabelText('Số ngày gia hạn'))
  await user.type(dialog.getByLabelText('Số ngày gia hạn'), '12')
  await user.click(dialog.getByRole('button', { name: 'Gia hạn' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())

  dialog = await extend(0)
  expect(dialog.getByLabelText('Số ngày gia hạn')).toHaveValue(30)
  expect(dialog.getByLabelText('Lý do gia hạn')).toHaveValue('')
})
