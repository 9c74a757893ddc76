import { expect, test } from 'vitest'
import {
  postToApi,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  origin,
  phone,
} from './browser'

const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mP8z8BQDwAEhQGAhKmMIQAAAABJRU5ErkJggg==',
  'base64',
)

/** Removes all CSS rules with `:has()`, which older browsers don't support. Runs in the page. */
function removeHasRules() {
  const removeFrom = (rules: CSSStyleSheet | CSSGroupingRule) => {
    for (const [i, rule] of [...rules.cssRules].entries()) {
      if (rule instanceof CSSGroupingRule) removeFrom(rule)
      else if (rule.cssText.includes(':has(')) {
        rules.deleteRule(i)
        rules.insertRule('unknown {}', i)
      }
    }
  }
  for (const sheet of document.styleSheets) removeFrom(sheet)
}

test('shows a new learner’s answers from the profile set-up in the profile', async () => {
  const page = await openPage('/profile-setup', { ...phone, as: await newLearner() })
  const next = page.getByRole('button', { name: 'Tiếp tục' })
  await page.getByText('Du lịch').click()
  await page.evaluate(removeHasRules)
  const colors = () =>
    page
      .locator('label')
      .evaluateAll((tiles) => new Set(tiles.map((tile) => getComputedStyle(tile).borderColor)).size)
  await expect.poll(colors).toBe(2)
  await page.keyboard.press('Tab')
  await page.keyboard.press('Shift+Tab')
  const framed = await page.locator(':focus-visible').boundingBox()
  expect(framed!.width).toBeGreaterThan(100)
  await expectAccessible(page)
  // A double click moves on by only one question.
  for (const question of ['Bạn quan tâm chủ đề', 'Phong cách học', 'Trình độ hiện tại']) {
    await next.dblclick()
    await page.getByRole('heading', { name: question }).waitFor()
  }
  await page.getByText('Trung cấp', { exact: true }).click()
  await next.dblclick()
  await page.getByText('Thời gian học mỗi tuần (3 giờ)').waitFor()
  await page.getByRole('slider').press('ArrowRight')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Hoàn tất' }).click()
  await expectAddress(page, '/courses')

  await page.goto('/profile')
  const chips = page.getByRole('listitem')
  for (const text of ['Giao tiếp hằng ngày', 'Du lịch', 'Trung cấp', '4 giờ mỗi tuần']) {
    await chips.filter({ hasText: text }).waitFor()
  }
})

test('still shows a new name, language and picture after a reload', async () => {
  const page = await openPage('/profile', { as: await newLearner() })
  const focused = page.locator(':focus')
  await page.getByRole('button', { name: 'Chỉnh sửa thông tin' }).press('Enter')
  await expect.poll(() => focused.textContent()).toBe('Thông tin cá nhân')
  const file = { name: 'me.png', mimeType: 'image/png', buffer: picture }
  const [chooser] = await Promise.all([
    page.waitForEvent('filechooser'),
    page.getByText('Nhấp vào avatar để thay đổi ảnh đại diện').click(),
  ])
  await chooser.setFiles(file)
  await page.locator('form img[src^="blob:"]').waitFor()
  await page.getByLabel('Họ tên').fill('Lan Hương')
  await expectAccessible(page)
  await page.getByLabel('Ngôn ngữ').selectOption('en')
  await page.getByRole('button', { name: 'Lưu thay đổi' }).click()

  await page.getByRole('heading', { name: 'My Profile' }).waitFor()
  await page.getByRole('button', { name: 'Edit', exact: true }).press('Enter')
  await expect.poll(() => focused.textContent()).toBe('Learning Preferences')
  await page.getByText('Films and music').waitFor()
  await expectAccessible(page)
  await page.reload()
  await page.getByRole('main').getByText('Lan Hương').waitFor()
  const avatar = page.getByRole('main').locator('img')
  await expect
    .poll(() => avatar.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0)
})

test('signs the learner out everywhere after a change of the password', async () => {
  const learner = await newLearner()
  const { email } = learner
  const elsewhere = await postToApi('/login', { email, password: 'password' })
  const page = await openPage('/profile', { as: learner })
  await page.getByRole('button', { name: 'Đổi mật khẩu' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Mật khẩu hiện tại').fill('password')
  await expectAccessible(page)
  await dialog.getByLabel('Mật khẩu mới', { exact: true }).fill('new password')
  await dialog.getByLabel('Xác nhận mật khẩu mới').fill('new password')
  await dialog.getByRole('button', { name: 'Đổi mật khẩu' }).click()
  await page.keyboard.press('Escape') // doesn't close the dialog
  await dialog.getByText('Đổi mật khẩu thành công').waitFor()
  await expectAddress(page, '/login')
  await page.getByLabel('Địa chỉ email').fill(email)
  await page.getByLabel('Mật khẩu').fill('new password')
  await page.getByLabel('Mật khẩu').press('Enter')
  await expectAddress(page, '/')
  const old = await fetch(`${origin}/api/user`, {
    headers: { Authorization: `Bearer ${elsewhere.token}` },
  })
  expect(old.status).toBe(401)
})
