/*
 * Follows an account through its life in the browser: registration, signing in, an expired
 * session, a change of user and a forgotten password. The tests act through the visible forms, but
 * change the server's session or the browser's storage directly where something has to happen
 * behind the page's back. Where two tabs are involved, both belong to the same browser context and
 * thus share `localStorage`, through which one tab learns what the other did.
 */
import { expect, test, vi } from 'vitest'
import {
  type Account,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  postToApi,
  readOutput,
  signIn,
} from './browser'

/** Returns the red value of a picture's darkest pixel, from 0 to 255. Runs in the page. */
async function findDarkestRed(picture: string) {
  const image = new Image()
  image.src = `data:image/png;base64,${picture}`
  // The size and the pixels are only available after decoding.
  await image.decode()
  const { width, height } = image
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const drawing = canvas.getContext('2d')!
  drawing.drawImage(image, 0, 0)
  // The data holds four bytes for each pixel, in the order red, green, blue, alpha, so the indexes
  // 0, 4, 8 and so on are the red ones. Two pixels with the reds 200 and 90 give 90. Each pixel
  // becomes an argument of `Math.min`, so this suits small pictures such as that of a single
  // field.
  return Math.min(...drawing.getImageData(0, 0, width, height).data.filter((_, i) => i % 4 === 0))
}

test('returns to the requested page after signing in', async () => {
  const { email } = await newLearner()
  const page = await openPage('/stats?tab=1')
  await expectAddress(page, '/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
  await expectAccessible(page)
  const field = page.getByLabel('Địa chỉ email')
  // The picture has to be taken before the field is filled, while it still shows its hint.
  const picture = (await field.screenshot()).toString('base64')
  // Black text would give a value near 0, so a higher minimum means that the hint is paler than
  // typed text.
  expect(await page.evaluate(findDarkestRed, picture), 'the hint looks typed').toBeGreaterThan(60)

  await field.fill(email)
  await page.getByLabel('Mật khẩu').fill('wrong')
  await page.getByRole('button', { name: 'Đăng nhập', exact: true }).click()
  await page.getByText('Đăng nhập thất bại').waitFor()
  // A failed attempt must neither leave the page nor forget the requested address, which the next
  // attempt still has to reach, including its query.
  await expectAddress(page, '/login')

  await page.getByLabel('Mật khẩu').fill('password')
  await page.getByLabel('Mật khẩu').press('Enter')
  await expectAddress(page, '/stats?tab=1')
  expect(await page.evaluate(() => localStorage.getItem('redirectAfterLogin'))).toBeNull()

  // The sign-in page leaves no entry in the browser's history.
  await page.goBack()
  await expectAddress(page, '/stats?tab=1')
})

test('opens the profile set-up after registration', async () => {
  const page = await openPage('/register')
  await page.getByLabel('Họ tên của bạn').fill('Nguyễn Văn An')
  await expectAccessible(page)
  // The time makes the address a new one on each run, as an address can't be registered twice.
  await page.getByLabel('Địa chỉ email').fill(`an-${Date.now()}@example.com`)
  await page.getByLabel('Mật khẩu', { exact: true }).fill('secret')
  await page.getByLabel('Xác nhận mật khẩu').fill('secret')
  await page.getByRole('button', { name: 'Đăng ký', exact: true }).click()
  await expectAddress(page, '/profile-setup')
})

test('signs in with a Google account', async () => {
  const page = await openPage('/review')
  await expectAddress(page, '/login')
  // The page's own scripts must have arrived before the route below starts to abort requests for
  // assets.
  await page.waitForLoadState('networkidle')
  // Safari blocks popups that open late, so the button must not load any code first.
  await page.route('**/assets/*', (route) => route.abort())
  // Waiting for the popup has to start before the click, or the event could pass unnoticed.
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Đăng nhập bằng Google' }).click(),
  ])
  // Chromium sometimes can't close the profile of a page that loads while its scripts are aborted.
  await page.unroute('**/assets/*')
  // The popup closes during the click, which then fails.
  await popup
    .getByText('learner@example.com')
    .click()
    .catch(() => {})
  await expectAddress(page, '/review')
})

/** Ends the session on the server, as if the token had expired. */
const endSession = ({ token }: Account) => postToApi('/logout', {}, token)

test('keeps the page when the session expires, and goes on after signing in again', async () => {
  const learner = await newLearner()
  const page = await openPage('/profile', { as: learner })
  await page.getByRole('button', { name: 'Đổi mật khẩu' }).click()
  const form = page.getByRole('dialog', { name: 'Đổi mật khẩu' })
  await form.getByLabel('Mật khẩu hiện tại').fill('password')
  await form.getByLabel('Mật khẩu mới', { exact: true }).fill('new password')
  await form.getByLabel('Xác nhận mật khẩu mới').fill('new password')
  // The session ends only after the form has been filled in, so it is the submission that meets
  // the expired session. The page still holds the old token and knows nothing of this yet.
  await endSession(learner)
  await form.getByRole('button', { name: 'Đổi mật khẩu' }).click()

  const dialog = page.getByRole('dialog', { name: 'Phiên đăng nhập đã hết hạn' })
  // The label contains the learner's address: the dialog asks for the password of the same account
  // and not for another user.
  const password = dialog.getByLabel(`Mật khẩu (${learner.email})`)
  await password.fill('wrong')
  await expectAccessible(page)
  await password.press('Enter')
  await dialog.getByText('Đăng nhập thất bại').waitFor()
  const message = 'Tài khoản đã bị khóa'
  // Answers a single sign-in with a refusal, whose own message the dialog must show. Because of
  // `times: 1`, the next attempt reaches the server again.
  await page.route('**/api/login', (route) => route.fulfill({ status: 403, json: { message } }), {
    times: 1,
  })
  await password.press('Enter')
  await dialog.getByText(message).waitFor()
  await password.press('Escape') // closes neither this dialog nor the one below
  await password.fill('password')
  await password.press('Enter')
  await dialog.waitFor({ state: 'hidden' })
  // The form below still has the values typed before the session expired, so pressing its button
  // again is enough.
  await form.getByRole('button', { name: 'Đổi mật khẩu' }).click()
  await form.getByText('Đổi mật khẩu thành công').waitFor()
})

test('keeps the page when another tab notices that the session has expired, but not when that tab signs out', async () => {
  const learner = await newLearner()
  const page = await openPage('/profile', { as: learner })
  await page.getByRole('button', { name: 'Chỉnh sửa' }).first().click()
  const name = page.getByLabel('Họ tên')
  await name.fill('Tên Mới')
  await endSession(learner)
  // A page of the same context shares the storage with the first one, as a second tab does.
  const other = await page.context().newPage()
  await other.goto('/review')
  await expectAddress(other, '/login')
  const dialog = page.getByRole('dialog', { name: 'Phiên đăng nhập đã hết hạn' })
  await dialog.waitFor()

  // The new token is valid, even if this page can't check it.
  await page.route('**/api/user', (route) => route.fulfill({ status: 502 }), { times: 1 })
  await signIn(other, learner)
  await dialog.waitFor({ state: 'hidden' })
  // The dialog lay above the page without rebuilding it, so the unsaved name is still there.
  expect(await name.inputValue()).toBe('Tên Mới')

  // Signing out on purpose is different from an expired session: the first page must follow to the
  // sign-in page instead of showing the dialog.
  await other.getByRole('button', { name: 'Tài khoản người dùng' }).click()
  await other.getByRole('button', { name: 'Đăng xuất' }).click()
  await expectAddress(page, '/login')
})

test('updates the signed-in user when another tab changes the account', async () => {
  const page = await openPage('/review', { as: await newLearner() })
  await page.getByRole('button', { name: 'Tài khoản người dùng' }).waitFor()
  const other = await page.context().newPage()
  // A JSON document has the same origin, and so the same storage, but runs none of the app's
  // scripts that could react to the change.
  await other.goto('/manifest.json')
  const { token, email } = await newLearner()
  // The browser sends the `storage` event only to the other documents, so it is `page` that
  // reacts, by reloading. Waiting for that load starts before the token is written.
  await Promise.all([
    page.waitForEvent('load'),
    other.evaluate((value) => localStorage.setItem('access_token', value), token),
  ])
  await page.getByRole('button', { name: 'Tài khoản người dùng' }).click()
  await page.getByText(email).waitFor()
})

test('refuses learners access to the admin pages', async () => {
  const page = await openPage('/admin/users', { as: await newLearner() })
  await expectAddress(page, '/403')
  await page.getByRole('heading', { name: 'Không có quyền truy cập' }).waitFor()
  await expectAccessible(page)
})

test('uses the user’s language instead of the browser’s, also after signing out', async () => {
  const account = await newLearner('en')
  const page = await openPage('/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
  // Storing the token directly skips the sign-in form, so the page has shown only the browser's
  // language until the reload.
  await page.evaluate((token) => localStorage.setItem('access_token', token), account.token)
  await page.reload()
  await expectAddress(page, '/')
  const shownLanguage = () => page.getAttribute('html', 'lang')
  // The attribute changes only some time after the address, hence the polling.
  await expect.poll(shownLanguage).toBe('en')
  // Only the token is removed. The language has to outlive it for the sign-in page to appear in
  // English.
  await page.evaluate(() => localStorage.removeItem('access_token'))
  await page.goto('/login')
  await page.getByRole('heading', { name: 'Login' }).waitFor()
  expect(await shownLanguage()).toBe('en')
})

test('resets a forgotten password with the mailed link', async () => {
  const { email } = await newLearner()
  const page = await openPage('/forgot-password')
  await page.getByLabel('Địa chỉ email').fill('nobody@example.com')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Gửi yêu cầu' }).click()
  await page.getByText('Không tìm thấy tài khoản với địa chỉ email này').waitFor()

  await page.getByLabel('Địa chỉ email').fill(email)
  await page.getByRole('button', { name: 'Gửi yêu cầu' }).click()
  await page.getByText('Hướng dẫn đặt lại mật khẩu đã được gửi đến email của bạn').waitFor()

  // The server prints the mail in its terminal.
  const findLink = () => /http:\S+\/reset-password\S+/.exec(readOutput())![0]
  // Until the mail is printed, `exec` returns null and reading its first element throws. `waitFor`
  // catches that and tries again, for up to 60,000 ms. The whole match is the link, which ends at
  // the first white space.
  await page.goto(await vi.waitFor(findLink, 60_000))
  await page.getByLabel('Mật khẩu mới').fill('new password')
  await expectAccessible(page)
  await page.getByLabel('Xác nhận mật khẩu').fill('new password')
  await page.getByRole('button', { name: 'Đặt lại mật khẩu' }).click()
  await expectAddress(page, '/')
})
