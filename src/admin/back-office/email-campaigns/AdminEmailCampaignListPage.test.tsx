/*
 * Runs the campaign page against a local server and judges it by the requests that arrive there as
 * much as by what is on screen. The tests cover sending only once and after a confirmation, the
 * state after a lost response, and how recipients, template and schedule of the form end up in the
 * request. Each test gets a new server and a signed-in administrator from beforeEach.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { serverMessage } from '@/api/request'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import AdminEmailCampaignListPage from './AdminEmailCampaignListPage'
import { sendAdminEmailCampaign } from './service'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
  // Forget the requests of the sign-in, so that the tests count only their own. Emptying the array
  // keeps the same object in place.
  server.requests.length = 0
})

/**
 * Filters at the time of the call, so call it again after each step instead of keeping the result.
 */
const sent = (method: string) => server.requests.filter((request) => request.method === method)

test('sends a campaign once after a double press, and only after a confirmation', async () => {
  const confirm = vi.spyOn(window, 'confirm').mockReturnValue(false)
  const user = renderAt('/admin/email-campaigns', <AdminEmailCampaignListPage />)
  const row = await findRow('Ưu đãi cuối năm')
  await user.click(row.getByRole('button', { name: 'Gửi ngay' }))
  // The confirmation was declined, so nothing may have been sent.
  expect(sent('POST')).toEqual([])

  confirm.mockReturnValue(true)
  // Keeps the first request unanswered during the double press. With an immediate response, the
  // second press could come after the button is gone, and the test would prove nothing.
  const release = server.holdResponses('/send')
  await user.dblClick(row.getByRole('button', { name: 'Gửi ngay' }))
  await release()
  expect(sent('POST')).toHaveLength(1)
  const after = await findRow('Ưu đãi cuối năm')
  after.getByText('5 đã gửi')
  expect(after.queryByRole('button', { name: 'Gửi ngay' })).toBeNull()

  // The path ends in "/<id>/send", so the second part from the end is the id.
  const id = Number(sent('POST')[0]!.path.split('/').at(-2))
  // A second request, made past the page, shows that the server refuses it too. The catch turns
  // the rejection into a value that can be inspected.
  const failure = await sendAdminEmailCampaign(id).catch((refused: unknown) => refused)
  expect(serverMessage(failure)).toBe('Campaign này đã được gửi')
})

test('does not offer to send a campaign again after a lost response', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true)
  const user = renderAt('/admin/email-campaigns', <AdminEmailCampaignListPage />)
  const row = await findRow('Ưu đãi cuối năm')
  // Called after the row was found, so that the first load of the list still gets its response.
  server.loseResponses()
  await user.click(row.getByRole('button', { name: 'Gửi ngay' }))
  await waitFor(async () => {
    const after = await findRow('Ưu đãi cuối năm')
    expect(after.queryByRole('button', { name: 'Gửi ngay' })).toBeNull()
  })
})

test('takes the recipients from the selected leads, or from the typed lines that contain an e-mail address', async () => {
  const user = renderAt('/admin/email-campaigns', <AdminEmailCampaignListPage />)
  const planned = await findRow('Ưu đãi cuối năm')
  await user.click(planned.getByRole('button', { name: 'Chỉnh sửa' }))
  const ticked = () => screen.queryAllByRole('checkbox', { checked: true })
  // The leads load after the form opens, and no box can be checked before that.
  await waitFor(() => expect(ticked()).toHaveLength(5))
  const [lead] = ticked()
  await user.click(lead!)
  screen.getByText('Đã chọn: 4 leads')
  await user.click(lead!)
  screen.getByText('Đã chọn: 5 leads')

  // Changing the type clears the recipients, which makes the next save fail.
  await user.click(screen.getByRole('radio', { name: 'Email trực tiếp' }))
  screen.getByText('Đã chọn: 0 email')
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await screen.findByText('Vui lòng chọn ít nhất một người nhận')
  // Types three lines. "x" has no "@" and is dropped, and the last line counts as one recipient
  // although it holds two addresses, which gives 2.
  await user.type(screen.getByLabelText(/^Danh sách email/), 'a@b.vn{enter}x{enter} c@d.vn, e@f.vn')
  screen.getByText('Đã chọn: 2 email')

  await user.selectOptions(screen.getByLabelText('Template email'), 'Nhắc lịch học')
  expect(screen.getByLabelText(/^Tiêu đề email/)).toHaveValue('{{name}} ơi, học tiếp nhé')
  const schedule = screen.getByLabelText('Lên lịch gửi (tùy chọn)')
  fireEvent.change(schedule, { target: { value: '2020-01-01T08:00' } })
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await screen.findByText('Thời gian lên lịch phải sau thời điểm hiện tại')

  // A half-typed time has an empty value, which would send the e-mails at once.
  const validity = vi.spyOn(schedule as HTMLInputElement, 'validity', 'get')
  validity.mockReturnValue({ badInput: true } as ValidityState)
  fireEvent.change(schedule, { target: { value: '' } })
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await screen.findByText('Vui lòng nhập đầy đủ hoặc để trống')
  // Three saves were tried so far: without recipients, with a past time and with a half-typed
  // time. None may reach the server.
  expect(sent('PUT')).toEqual([])
  validity.mockRestore()

  fireEvent.change(schedule, { target: { value: '2999-01-01T08:00' } })
  await user.click(screen.getByRole('button', { name: 'Cập nhật' }))
  await screen.findByText('1/1/2999')
  // Comparing the whole list also proves that there was exactly one PUT. The third line arrives
  // trimmed but not split at its comma.
  expect(sent('PUT').map(({ body }) => body)).toEqual([
    expect.objectContaining({
      template: 'nhac-lich-hoc',
      recipients: ['a@b.vn', 'c@d.vn, e@f.vn'],
      recipient_type: 'emails',
      scheduled_at: '2999-01-01T08:00',
    }),
  ])
})
