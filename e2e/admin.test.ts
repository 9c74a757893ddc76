/*
 * Drives the administration pages as an administrator: lists, their searches, dialogs, file
 * imports and the dashboard's chart. Before each test, a hook signs in and leaves the account in a
 * shared variable, which the tests pass on to `openPage`. Small helpers find rows and buttons by
 * their visible texts. To make rare timings repeatable, some tests intercept requests and delay,
 * refuse or never answer them. Tests that create a record also delete it, apart from the imported
 * subtitles.
 */
import { rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { beforeEach, expect, onTestFinished, test } from 'vitest'
import { createDeferred } from '../src/testing/deferred'
import { type Account, signInAdministrator, expectAccessible, openPage, phone } from './browser'

let admin: Account
beforeEach(async () => {
  admin = await signInAdministrator()
})

/**
 * The match is exact, but takes the first of several buttons. Buttons that occur in each row
 * therefore go through `inRow`.
 */
const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click()
/**
 * Locators search anew on each use, so a row found by its email address stays valid after its name
 * or status has changed. The text may be any part of the row, in upper or lower case.
 */
const rowOf = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text })
const inRow = (page: Page, text: string, button: string) =>
  rowOf(page, text).getByRole('button', { name: button, exact: true })

/** Accepts the browser's own dialogs and collects their texts. */
function acceptDialogs(page: Page) {
  const texts: string[] = []
  // Without a listener Playwright dismisses such dialogs, which would answer a question with "no".
  // With one, the page stands still until the dialog is answered. The array is returned at once
  // and fills up later, so callers look at it after the action or poll it.
  page.on('dialog', (dialog) => {
    texts.push(dialog.message())
    void dialog.accept()
  })
  return texts
}

test('creates, edits, disables and deletes a user account', async () => {
  const page = await openPage('/admin/users', { as: admin, ...phone })
  const alerts = acceptDialogs(page)
  const dialog = page.getByRole('dialog')
  const row = rowOf(page, 'thu@example.com')
  // Row 0 is the header, so row 1 means that data has arrived.
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)

  await press(page, 'Thêm nguười dùng')
  await dialog.getByLabel('Tên người dùng').fill('Phạm Thử')
  // This address is already taken. The dialog must stay open after the refusal, since only the
  // address is replaced before the second attempt.
  await dialog.getByLabel('Email').fill('learner@example.com')
  await dialog.getByLabel('Mật khẩu').fill('secret')
  await dialog.getByLabel('Ảnh đại diện').setInputFiles('public/images/logo.png')
  await expectAccessible(page)
  await press(page, 'Thêm mới')
  await expect.poll(() => alerts).toEqual(['Email này đã được sử dụng'])
  await dialog.getByLabel('Email').fill('thu@example.com')
  // A double click must not send the form twice, which the count of rows below checks.
  await dialog.getByRole('button', { name: 'Thêm mới' }).dblclick()
  await row.waitFor()
  expect(await row.count()).toBe(1)
  const picture = await row.locator('img').getAttribute('src')

  await inRow(page, 'thu@example.com', 'Sửa').click()
  await dialog.getByLabel('Tên người dùng').fill('Phạm Thu')
  await press(page, 'Cập nhật')
  await rowOf(page, 'Phạm Thu').waitFor()
  // No new picture was chosen while editing, so the old one must still be there.
  expect(await row.locator('img').getAttribute('src')).toBe(picture)

  await inRow(page, 'thu@example.com', 'Vô hiệu').click()
  await inRow(page, 'thu@example.com', 'Kích hoạt').waitFor()
  const data = { email: 'thu@example.com', password: 'secret' }
  // Asks the server directly, because a changed button alone wouldn't prove that the account is
  // locked. The password is right, so the 403 comes from the disabled account.
  expect((await page.request.post('/api/login', { data })).status()).toBe(403)
  await inRow(page, 'thu@example.com', 'Xóa').click()
  await dialog.waitFor()
  await expectAccessible(page)
  await press(page, 'Xác nhận xóa')
  await row.waitFor({ state: 'detached' })
})

test('shows the buttons of all rows on a phone, and lists stay tables for screen readers', async () => {
  const width = 375
  const page = await openPage('/admin/users', { as: admin, viewport: { width, height: 667 } })
  const buttons = page.locator('td').getByRole('button')
  const withoutRole = page.locator(
    'table:not([role]), table :is(thead, tbody, tr, th, td):not([role])',
  )
  for (const list of ['users', 'vocabulary', 'leads', 'tasks/1', 'gamification/coins']) {
    await page.goto(`/admin/${list}`)
    // Without any buttons, the maximum below would be -Infinity and the check would pass on an
    // empty list.
    await buttons.first().waitFor()
    const rightEnds = await buttons.evaluateAll((all) =>
      all.map((button) => button.getBoundingClientRect().right),
    )
    // A button that ends at 380 px would lie partly outside the 375 px wide screen and fail here.
    expect(Math.max(...rightEnds), list).toBeLessThanOrEqual(width)
    // Safari ignores an element's own role if its `display` has changed.
    expect(await withoutRole.count(), list).toBe(0)
  }

  // The row's buttons don't cover the lower edge of the switch above them.
  await page.goto('/admin/voices')
  const statusSwitch = page.getByRole('button', { name: 'Đã tắt' }).first()
  // A trial does all the checks of a click without clicking. It fails if another element would
  // receive the click at this point, 60 px from the left and 30 px from the top of the switch.
  await statusSwitch.click({ position: { x: 60, y: 30 }, trial: true })

  // With large text, no value is cut off.
  await page.goto('/admin/stories')
  await buttons.first().waitFor()
  await page.evaluate(() => (document.documentElement.style.fontSize = '200%'))
  const stories = page.getByRole('region', { name: 'Câu truyện' })
  // The part of the content that could only be reached by scrolling sideways: a content of 400 px
  // in a region of 343 px would give 57.
  const hiddenWidth = await stories.evaluate((list) => list.scrollWidth - list.clientWidth)
  expect(hiddenWidth).toBe(0)
})

test('ignores presses on the rows of an older search, until the new rows are there or can’t be loaded', async () => {
  const page = await openPage('/admin/users', { as: admin })
  await press(page, '2')
  await page.locator('[aria-current=page]', { hasText: '2' }).waitFor()
  // Holds back the response until the test resolves it, so the rows of the older search stay on
  // the screen for as long as needed.
  const refusal = createDeferred()
  await page.route('**/api/admin/users?search=learner77&*', async (route) => {
    await refusal.promise
    await route.fulfill({ status: 500 })
  })
  const button = page.getByRole('row').nth(1).getByRole('button', { name: 'Đổi mật khẩu' })
  await page.getByRole('searchbox', { name: 'Tìm kiếm người dùng' }).fill('learner77')
  await button.click({ force: true }) // without waiting until the button can be pressed
  expect(await page.getByRole('dialog').count()).toBe(0)
  refusal.resolve()
  // This click does wait until the button can be pressed: after the failed request the old rows
  // have to become usable again.
  await button.click()
  await page.getByRole('dialog').waitFor()
})

test('ignores a late response to an older search', async () => {
  const page = await openPage('/admin/users', { as: admin })
  await press(page, '3')
  await page.locator('[aria-current=page]', { hasText: '3' }).waitFor()
  await page.route('**/api/admin/users?search=admin&*', async (route) => {
    // The delay has to be longer than the newer search takes, so that the responses arrive in the
    // wrong order.
    await page.waitForTimeout(800)
    await route.continue()
  })
  const search = page.getByRole('searchbox', { name: 'Tìm kiếm người dùng' })
  // Listens before typing, so that the response can't be missed. This also ensures that the older
  // search was really sent.
  const late = page.waitForResponse('**/api/admin/users?search=admin&*')
  await search.fill('admin')
  await search.fill('learner77')
  await rowOf(page, 'learner77@example.com').waitFor()
  await late
  // Leaves the page time to show the late rows, if it wrongly accepted them.
  await page.waitForTimeout(100)
  const emails = await page.getByRole('cell').filter({ hasText: '@' }).allTextContents()
  expect(emails).toEqual([expect.stringContaining('learner77@example.com')])
})

test('deletes a new voice, but refuses to delete one that has recordings', async () => {
  const page = await openPage('/admin/voices', { as: admin, ...phone })
  const dialog = page.getByRole('dialog')
  await rowOf(page, 'Emma').waitFor()
  await expectAccessible(page)
  // Emma has recordings, so the server refuses even after the confirmation, and the row must still
  // be there once the dialog is cancelled.
  await inRow(page, 'Emma', 'Xóa').click()
  await press(page, 'Xác nhận xóa')
  await page.getByText('Không thể xóa giọng đọc có audio đã được sử dụng').waitFor()
  await press(page, 'Hủy')
  await rowOf(page, 'Emma').waitFor()

  await press(page, 'Thêm mới')
  await dialog.getByLabel('Tên giọng đọc').fill('Zoe')
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Tạo mới' }).dblclick()
  await page.getByText('Tạo giọng đọc thành công').waitFor()
  // The new voice isn't on the first page of the list.
  await press(page, 'Next')
  await inRow(page, 'Zoe', 'Chỉnh sửa').click()
  await dialog.getByLabel('Giọng địa phương').fill('Irish')
  await press(page, 'Cập nhật')
  await page.getByText('Cập nhật giọng đọc thành công').waitFor()

  // The name is stored as "Zoe", so this also checks that the search ignores case.
  await page.getByLabel('Tìm kiếm', { exact: true }).last().fill('zoe')
  await press(page, 'Lọc')
  await rowOf(page, 'Zoe').filter({ hasText: 'Irish' }).waitFor()
  // The header and the only match make two rows.
  await expect.poll(() => page.getByRole('row').count()).toBe(2)
  await inRow(page, 'Zoe', 'Hoạt động').click()
  await inRow(page, 'Zoe', 'Đã tắt').waitFor()
  await inRow(page, 'Zoe', 'Xóa').click()
  await press(page, 'Xác nhận xóa')
  // The filter still applies, so without Zoe the list is empty.
  await page.getByText('Không tìm thấy giọng đọc nào').waitFor()
})

test('keeps the scroll position while the list reloads', async () => {
  const page = await openPage('/admin/voices', { as: admin })
  const lastRow = page.getByRole('row').nth(15)
  // Focusing a button far down makes the browser scroll to it.
  await lastRow.getByRole('button', { name: 'Xóa' }).focus()
  const scrollPosition = () => page.evaluate(() => window.scrollY)
  const before = await scrollPosition()
  // At position 0 the comparison at the end would hold even if the list jumped to the top.
  expect(before).toBeGreaterThan(0)

  await lastRow.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await page.getByRole('button', { name: 'Cập nhật' }).waitFor()
  // The handler neither answers nor continues the request, so the list stays in its loading state
  // while the position is measured. A single `*` doesn't match a slash, so requests for one voice,
  // with its id in the path, aren't held up.
  await page.route('**/api/admin/voices*?*', () => {})
  await press(page, 'Cập nhật')
  await page.getByText('Đang tải...').waitFor({ state: 'attached' })
  expect(await scrollPosition()).toBe(before)
})

test('asks the user to choose an import file again if the file was edited after it was chosen', async () => {
  // The process id keeps simultaneous runs from writing to the same file.
  const file = join(tmpdir(), `${process.pid}.srt`)
  onTestFinished(() => rmSync(file))
  const page = await openPage('/admin/listening-exercises/1', { as: admin })
  const dialog = page.getByRole('dialog')
  const chooseFile = async () => {
    // Starts to listen before the click that opens the picker.
    const picker = page.waitForEvent('filechooser')
    await dialog.getByLabel('Chọn File SRT').click()
    const chooser = await picker
    // The form removes a changed file shortly after the picker opens. Before that, choosing the same file has no effect.
    await dialog.getByText('✓').waitFor({ state: 'hidden' })
    await chooser.setFiles(file)
  }
  await press(page, 'Import SRT')
  writeFileSync(file, 'no subtitles')
  await chooseFile()
  await press(page, 'Import')
  await dialog.getByText('File SRT không có phụ đề nào').waitFor()
  // Changes the file on disk while the form still holds the earlier choice. The browser no longer
  // reads a chosen file after such a change, so the form has to ask for it again, although the new
  // content is valid.
  writeFileSync(file, '1\n00:00:01,000 --> 00:00:02,000\nCorrected at last.\n')
  await press(page, 'Import')
  await dialog.getByText('File đã thay đổi sau khi được chọn. Vui lòng chọn lại.').waitFor()
  await chooseFile()
  await press(page, 'Import')
  await rowOf(page, 'Corrected at last.').waitFor()
})

test('creates, edits and deletes an achievement on a phone, without exceeding the screen’s width', async () => {
  const page = await openPage('/admin/gamification/achievements', { as: admin, ...phone })
  // Deleting an achievement asks through the browser's own dialog, unlike users and voices, whose
  // dialogs are part of the page.
  const questions = acceptDialogs(page)
  const dialog = page.getByRole('dialog')
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)
  await press(page, 'Tạo huy hiệu mới')
  await dialog.getByLabel('Tên huy hiệu').fill('Cú đêm')
  await dialog.getByLabel('Mô tả').fill('Học sau nửa đêm')
  await dialog.getByLabel('Giá trị yêu cầu').fill('1')
  await dialog.getByLabel('Phần thưởng XP').fill('5')
  await expectAccessible(page)
  const box = (await dialog.boundingBox())!
  // The dialog must lie within the screen on both sides: with x = 16 and a width of 343, it would
  // end at 359.
  expect(box.x).toBeGreaterThanOrEqual(0)
  expect(box.x + box.width).toBeLessThanOrEqual(phone.viewport.width)
  expect(box.height).toBeLessThanOrEqual(phone.viewport.height)
  await dialog.getByRole('button', { name: 'Tạo huy hiệu' }).dblclick()
  await dialog.waitFor({ state: 'hidden' })

  await rowOf(page, 'Cú đêm').waitFor()
  await press(page, '2')
  // The row of the first page disappears once the second page is there, so the width is measured
  // with the new rows.
  await rowOf(page, 'Cú đêm').waitFor({ state: 'detached' })
  const isWider = () => document.documentElement.scrollWidth > window.innerWidth
  expect(await page.evaluate(isWider)).toBe(false)

  // The search starts on page 2, yet has to find an achievement from page 1.
  await page.getByLabel('Tìm kiếm', { exact: true }).last().fill('cú đêm')
  await inRow(page, 'Cú đêm', 'Hoạt động').click()
  await inRow(page, 'Cú đêm', 'Tạm dừng').waitFor()
  await inRow(page, 'Cú đêm', 'Sửa').click()
  await dialog.getByLabel('Phần thưởng Coin').fill('3')
  await press(page, 'Cập nhật')
  await dialog.waitFor({ state: 'hidden' })
  await inRow(page, 'Cú đêm', 'Xóa').click()
  await page.getByText('Không tìm thấy huy hiệu phù hợp với bộ lọc.').waitFor()
  expect(questions).toEqual(['Bạn có chắc chắn muốn xóa huy hiệu này không?'])
})

test('loads the dashboard’s chart once when the period changes, and keeps the chart when loading fails', async () => {
  const page = await openPage('/admin', { as: admin })
  const chart = page.getByLabel('Hoạt Động Người Dùng Theo Thời Gian')
  await chart.waitFor()
  await page.getByText('Tổng Người Dùng').waitFor()
  await expectAccessible(page)

  // The chart's first request is over by now, so the list contains only those caused by changing
  // the period.
  const requestedPeriods: string[] = []
  await page.route('**/api/admin/statistics/activity?*', async (route) => {
    requestedPeriods.push(new URL(route.request().url()).searchParams.get('period')!)
    // The address is recorded before this decision, so the first request sees a length of 1 and
    // continues, while later ones are aborted: "monthly" loads and "weekly" fails.
    await (requestedPeriods.length > 1 ? route.abort() : route.continue())
  })
  await page.getByLabel('Khoảng thời gian').selectOption('Hàng tháng')
  await expect.poll(() => requestedPeriods).toEqual(['monthly'])
  await page.getByLabel('Khoảng thời gian').selectOption('Hàng tuần')
  await page.getByRole('alert').filter({ hasText: 'Không thể tải thống kê hoạt động' }).waitFor()
  // Each change has sent exactly one request, and the failed one hasn't been repeated.
  expect(requestedPeriods).toEqual(['monthly', 'weekly'])
  expect(await chart.isVisible()).toBe(true)
})
