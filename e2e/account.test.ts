import { expect, test } from 'vitest'
import { expectAccessible, expectAddress, newLearner, openPage, origin } from './browser'

/** Runs in the page: how much red the darkest point of a picture has, from 0 to 255. */
async function darkest(picture: string) {
  const image = new Image()
  image.src = `data:image/png;base64,${picture}`
  await image.decode()
  const { width, height } = image
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const drawing = canvas.getContext('2d')!
  drawing.drawImage(image, 0, 0)
  return Math.min(...drawing.getImageData(0, 0, width, height).data.filter((_, i) => i % 4 === 0))
}

test('a visitor signs in and lands where they wanted to go', async () => {
  const { email } = await newLearner()
  const page = await openPage('/stats?tab=1')
  await expectAddress(page, '/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
  await expectAccessible(page)
  const field = page.getByLabel('Địa chỉ email')
  const picture = (await field.screenshot()).toString('base64')
  expect(await page.evaluate(darkest, picture), 'the hint looks typed').toBeGreaterThan(60)

  await field.fill(email)
  await page.getByLabel('Mật khẩu').fill('wrong')
  await page.getByRole('button', { name: 'Đăng nhập', exact: true }).click()
  await page.getByText('Đăng nhập thất bại').waitFor()
  await expectAddress(page, '/login')

  await page.getByLabel('Mật khẩu').fill('password')
  await page.getByLabel('Mật khẩu').press('Enter')
  await expectAddress(page, '/stats?tab=1')
  expect(await page.evaluate(() => localStorage.getItem('redirectAfterLogin'))).toBeNull()

  // The guest page's history entry was replaced.
  await page.goBack()
  await expectAddress(page, '/stats?tab=1')
})

test('a new account starts with the profile set-up', async () => {
  const page = await openPage('/register')
  await page.getByLabel('Họ tên của bạn').fill('Nguyễn Văn An')
  await expectAccessible(page)
  await page.getByLabel('Địa chỉ email').fill(`an-${Date.now()}@example.com`)
  await page.getByLabel('Mật khẩu', { exact: true }).fill('secret')
  await page.getByLabel('Xác nhận mật khẩu').fill('secret')
  await page.getByRole('button', { name: 'Đăng ký', exact: true }).click()
  await expectAddress(page, '/profile-setup')
})

test('Google sign-in takes a demo account', async () => {
  const page = await openPage('/review')
  await expectAddress(page, '/login')
  await page.waitForLoadState('networkidle')
  // Safari blocks a popup that waits for code after the press.
  await page.route('**/assets/*', (route) => route.abort())
  const [popup] = await Promise.all([
    page.waitForEvent('popup'),
    page.getByRole('button', { name: 'Đăng nhập bằng Google' }).click(),
  ])
  // The popup closes under the press.
  await popup
    .getByText('learner@example.com')
    .click()
    .catch(() => {})
  await expectAddress(page, '/review')
})

test('a tab follows when another one signs out or somebody else in', async () => {
  const page = await openPage('/review', { as: await newLearner() })
  await page.getByRole('button', { name: 'Tài khoản người dùng' }).waitFor()
  const other = await page.context().newPage()
  await other.goto('/manifest.json')
  const { token, email } = await newLearner()
  const isFollowed = page.waitForResponse('**/api/user')
  await other.evaluate((value) => localStorage.setItem('access_token', value), token)
  await isFollowed
  await page.getByRole('button', { name: 'Tài khoản người dùng' }).click()
  await page.getByText(email).waitFor()

  await other.evaluate(() => localStorage.removeItem('access_token'))
  await expectAddress(page, '/login')
})

test('learners are kept out of the administration', async () => {
  const page = await openPage('/admin/users', { as: await newLearner() })
  await expectAddress(page, '/403')
  await page.getByRole('heading', { name: 'Không có quyền truy cập' }).waitFor()
  await expectAccessible(page)
})

test('the user’s language replaces the browser’s and survives a reload', async () => {
  const account = await newLearner('en')
  const page = await openPage('/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
  await page.evaluate((token) => localStorage.setItem('access_token', token), account.token)
  await page.reload()
  await expectAddress(page, '/')
  const shownLanguage = () => page.getAttribute('html', 'lang')
  await expect.poll(shownLanguage).toBe('en')
  await page.evaluate(() => localStorage.removeItem('access_token'))
  await page.goto('/login')
  await page.getByRole('heading', { name: 'Login' }).waitFor()
  expect(await shownLanguage()).toBe('en')
})

test('a forgotten password is reset over the mailed link', async () => {
  const { email } = await newLearner()
  const page = await openPage('/forgot-password')
  await page.getByLabel('Địa chỉ email').fill('nobody@example.com')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Gửi yêu cầu' }).click()
  await page.getByText('Không tìm thấy tài khoản với địa chỉ email này').waitFor()

  await page.getByLabel('Địa chỉ email').fill(email)
  await page.getByRole('button', { name: 'Gửi yêu cầu' }).click()
  await page.getByText('Hướng dẫn đặt lại mật khẩu đã được gửi đến email của bạn').waitFor()

  const mails = await fetch(`${origin}/local/mails`).then((answer) => answer.json())
  await page.goto(mails.find((mail: { to: string }) => mail.to === email).link)
  await page.getByLabel('Mật khẩu mới').fill('new password')
  await expectAccessible(page)
  await page.getByLabel('Xác nhận mật khẩu').fill('new password')
  await page.getByRole('button', { name: 'Đặt lại mật khẩu' }).click()
  await expectAddress(page, '/')
})
