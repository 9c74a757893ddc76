/*
 * Exercises the subscription list against the local test server: extending, cancelling, filtering
 * and bulk changes. Several tests depend on the order of steps, because they compare dates read
 * before and after a change or hold back a response while the user goes on. Buttons named "Gia
 * hạn" exist both in the rows and in the dialog, so dialog queries are scoped with within.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { findRow } from '@/testing/rows'
import { waitForToast } from '@/testing/toasts'
import AdminSubscriptionListPage from './AdminSubscriptionListPage'
import type { Subscription } from './service'

let server: ReturnType<typeof connectLocalServer>

// A new server for each test keeps extended or cancelled subscriptions from leaking into the next
// one.
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

test('keeps the typed values for the next row when an extension is refused, and resets them when it succeeds', async () => {
  const user = renderAt('/admin/subscriptions', <AdminSubscriptionListPage />)
  // Opens the dialog of the row at this index and returns queries limited to it. The dialog has to
  // be looked up again after each opening.
  const extend = async (row: number) => {
    await user.click((await screen.findAllByRole('button', { name: 'Gia hạn' }))[row]!)
    return within(screen.getByRole('dialog'))
  }
  let dialog = await extend(0)
  // The emptied field is sent as 0 days, which the server refuses.
  await user.clear(dialog.getByLabelText('Số ngày gia hạn'))
  await user.type(dialog.getByLabelText('Lý do gia hạn'), 'Bù ngày nghỉ')
  await user.click(dialog.getByRole('button', { name: 'Gia hạn' }))
  await waitForToast('Không thể gia hạn đăng ký')
  // The refused extension is still the last request, so no reload has followed it.
  expect(server.requests.at(-1)!.body).toEqual({ days: 0, reason: 'Bù ngày nghỉ' })
  await user.click(dialog.getByRole('button', { name: 'Hủy' }))

  dialog = await extend(1)
  // The reason typed for the first row survives both the refusal and closing the dialog.
  expect(dialog.getByLabelText('Lý do gia hạn')).toHaveValue('Bù ngày nghỉ')
  await user.clear(dialog.getByLabelText('Số ngày gia hạn'))
  await user.type(dialog.getByLabelText('Số ngày gia hạn'), '12')
  await user.click(dialog.getByRole('button', { name: 'Gia hạn' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())

  dialog = await extend(0)
  // After a success the fields return to their defaults, 30 days and no reason, even for the row
  // whose extension was refused earlier.
  expect(dialog.getByLabelText('Số ngày gia hạn')).toHaveValue(30)
  expect(dialog.getByLabelText('Lý do gia hạn')).toHaveValue('')
  await user.click(dialog.getByRole('button', { name: 'Hủy' }))

  await user.click(screen.getAllByRole('button', { name: 'Hủy đăng ký' })[0]!)
  await user.type(screen.getByLabelText('Lý do hủy đăng ký'), 'Đổi gói')
  await user.click(screen.getByRole('button', { name: 'Xác nhận xóa' }))
  await waitForToast('Hủy đăng ký thành công')
  // Searches backwards for a POST, because the list may have been loaded again after the
  // cancellation.
  expect(server.requests.findLast(({ method }) => method === 'POST')!.body).toEqual({
    reason: 'Đổi gói',
  })
  await user.click((await screen.findAllByRole('button', { name: 'Hủy đăng ký' }))[0]!)
  // The reason must not carry over to the next subscription that is cancelled.
  expect(screen.getByLabelText('Lý do hủy đăng ký')).toHaveValue('')
})

test('finds a subscription by email, shows its new end date at once, and asks to check the date after a lost response', async () => {
  const user = renderAt('/admin/subscriptions', <AdminSubscriptionListPage />)
  const [first] = await screen.findAllByRole('button', { name: 'Gia hạn' })
  // Takes the address from the first row that can be extended, so the test doesn't depend on which
  // learner the stored data lists first.
  const email = /learner\d*@example.com/.exec(first!.closest('tr')!.textContent)![0]
  await user.type(screen.getByLabelText('Tìm kiếm'), email)
  await user.click(screen.getByRole('button', { name: 'Lọc' }))
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Gia hạn' })).toHaveLength(1))
  // Reads the date on screen as numbers, so "05/03/2030" gives [5, 3, 2030] and leading zeros
  // don't affect the comparison. The pattern skips anything between the label and the date.
  const end = async () => {
    const { textContent } = (await findRow(email)).getByText(/^Kết thúc: /)
    const [, ...numbers] = /Kết thúc: .*?(\d+)\/(\d+)\/(\d+)/.exec(textContent)!
    return numbers.map(Number)
  }
  // Computes the expected date from the one now shown, so it must be called before the extension.
  // Date carries surplus days over: 20 January plus 30 is day 50 of January, which becomes 19
  // February.
  const oneMonthOn = async () => {
    const [day, month, year] = await end()
    const date = new Date(year!, month! - 1, day! + 30)
    return [date.getDate(), date.getMonth() + 1, date.getFullYear()]
  }
  const extend = async () => {
    await user.click((await findRow(email)).getByRole('button', { name: 'Gia hạn' }))
    expect(screen.getByRole('dialog')).toHaveTextContent(email)
    await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Gia hạn' }))
  }
  const afterOne = await oneMonthOn()
  // With loads refused, the new date can't come from reloading the list; the page has to show it
  // from what it already has. This stays in force for the bulk extension too.
  const refused = server.refuseLoads()
  await extend()
  await waitFor(async () => expect(await end()).toEqual(afterOne))

  // Starts from the date already extended once, so the bulk action must add another 30 days to it.
  const afterTwo = await oneMonthOn()
  await user.click((await findRow(email)).getByRole('checkbox'))
  await user.selectOptions(screen.getByLabelText('Hành động'), 'Gia hạn 30 ngày')
  await user.click(screen.getByRole('button', { name: 'Thực hiện' }))
  await waitFor(async () => expect(await end()).toEqual(afterTwo))
  expect((await findRow(email)).getByText('Đang hoạt động')).toBeVisible()
  // Loads have to work again here, since after a lost response the page can learn the new date
  // only by loading it.
  refused.mockRestore()

  const afterThree = await oneMonthOn()
  // The server still carries out the extension and only its answer is lost. That is why the
  // message asks to check the end date first: a blind retry could extend twice.
  server.loseResponses()
  await extend()
  await waitForToast(/Hãy xem ngày kết thúc trước khi thử lại/)
  await waitFor(async () => expect(await end()).toEqual(afterThree))
})

test('shows an extension as successful although the end date can’t be read', async () => {
  const subscriptions = server.store.table<Subscription>('subscriptions')
  const { id } = subscriptions.all().findLast(({ status }) => status === 'active')!
  // An all-zero date can't be parsed, so the page shows N/A. The extension's response is replaced
  // as well, so it brings no readable date either.
  subscriptions.update(id, { ends_at: '0000-00-00 00:00:00' })
  server.replaceResponse(`/admin/subscriptions/${id}/extend`, 200)
  const user = renderAt('/admin/subscriptions', <AdminSubscriptionListPage />)
  const row = await findRow(/Kết thúc: N\/A/)
  await user.click(row.getByRole('button', { name: 'Gia hạn' }))
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Gia hạn' }))
  await waitForToast('Gia hạn đăng ký thành công')
  screen.getByText(/Kết thúc: N\/A/)
})

// A status the page doesn't know is shown as "Chờ xử lý" and can be cancelled but not extended. A
// cancelled subscription offers no actions.
test.each([
  ['active', 'Đang hoạt động', ['Gia hạn', 'Hủy đăng ký']],
  ['unknown', 'Chờ xử lý', ['Hủy đăng ký']],
  ['cancelled', 'Đã hủy', []],
])(
  'shows a subscription’s status and offers only its actions: %s',
  async (status, text, actions) => {
    server.replaceResponse('/admin/subscriptions', 200, { data: [{ id: 1, status }] })
    renderAt('/admin/subscriptions', <AdminSubscriptionListPage />)
    const row = await findRow(text)
    const buttons = row.queryAllByRole('button')
    // Compares the titles in order, so an extra, missing or moved button fails the test.
    expect(buttons.map(({ title }) => title)).toEqual(actions)
  },
)

// The page is mounted inside a matching route because planId comes from the URL pattern.
test('lists only the subscriptions of the plan in the URL', async () => {
  renderAt(
    '/admin/price-plans/2/subscriptions',
    <Routes>
      <Route
        path="/admin/price-plans/:planId/subscriptions"
        element={<AdminSubscriptionListPage />}
      />
    </Routes>,
  )
  await screen.findAllByRole('cell', { name: /^Gói Tháng/ })
  expect(screen.queryByText('Gói Năm')).toBeNull()
  const back = screen.getByRole('link', { name: 'Quay lại' })
  expect(back).toHaveAttribute('href', '/admin/price-plans')
})

test('resets the bulk action when it has succeeded, although another row was ticked meanwhile', async () => {
  const user = renderAt('/admin/subscriptions', <AdminSubscriptionListPage />)
  await screen.findAllByText(/@example.com/)
  // The first checkbox is skipped; the next two belong to separate subscriptions.
  const [, first, second] = screen.getAllByRole('checkbox')
  await user.click(first!)
  await user.selectOptions(screen.getByLabelText('Hành động'), 'Hủy đăng ký')
  // Must come before the click, so that the second row is ticked while the bulk request is still
  // waiting.
  const release = server.holdResponses('bulk-update')
  await user.click(screen.getByRole('button', { name: 'Thực hiện' }))
  await user.click(second!)
  await release()
  // One row is still ticked after the success: a tick made during the request isn't lost, yet the
  // chosen action is reset.
  screen.getByText('Đã chọn 1 đăng ký')
  const change = server.requests.find(({ path }) => path === '/admin/subscriptions/bulk-update')
  expect(change!.body).toMatchObject({ action: 'cancel' })
  expect(screen.getByLabelText('Hành động')).toHaveDisplayValue('Chọn hành động')
})
