import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  signInAdministrator,
  expectAccessible,
  openPage,
  phone,
  waitForFont,
  waitForRender,
} from './browser'

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click()
const rowOf = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text })

test('shows a post with every kind of formatting unchanged when the editor opens again', async () => {
  const page = await openPage('/admin/blogs', { as: await signInAdministrator(), ...phone })
  await page.getByRole('heading', { name: 'Bài viết gần đây' }).waitFor()
  await expectAccessible(page)
  await page.getByRole('link', { name: 'Tạo bài viết mới' }).click()
  await rowOf(page, 'Thì hiện tại đơn').waitFor()
  await expectAccessible(page)
  const hasEditor = () =>
    page.evaluate(() =>
      performance.getEntriesByType('resource').some(({ name }) => /editor/.test(name)),
    )
  expect(await hasEditor()).toBe(false)

  await press(page, 'Thêm bài viết')
  const dialog = page.getByRole('dialog')
  const text = dialog.getByRole('textbox', { name: 'Nội dung *' })
  const { keyboard } = page
  const typeLine = async (words: string) => {
    await keyboard.type(words)
    await keyboard.press('Enter')
  }
  const choose = async (picker: string, value: string) => {
    await press(page, picker)
    await dialog.locator(`.ql-expanded [data-value="${value}"]`).click()
  }
  await dialog.getByLabel('Tiêu đề *').fill('Bài viết đầy đủ')
  await dialog.getByLabel('Danh mục *').selectOption('Mẹo học')
  await text.click()
  expect(await hasEditor()).toBe(true)

  await choose('Cỡ tiêu đề', '2')
  await typeLine('Mở đầu')
  await choose('Màu chữ', '#e60000')
  await keyboard.type('đỏ')
  await press(page, 'Xóa định dạng')
  await typeLine(' và  đen') // with two spaces
  await choose('Căn lề', 'center')
  await typeLine('ở giữa')
  await press(page, 'Căn lề')
  await dialog.getByRole('button', { name: 'Căn trái' }).click()
  await press(page, 'Danh sách có dấu đầu dòng')
  await typeLine('một')
  await typeLine('hai')
  await press(page, 'Danh sách đánh số')
  await typeLine('ba')
  await press(page, 'Danh sách đánh số')
  await press(page, 'Khối mã')
  await typeLine('')
  await typeLine('if (a < b)')
  await typeLine('  c()')
  await press(page, 'Khối mã')
  await keyboard.type('đây')
  await keyboard.press('Shift+Home')
  await press(page, 'Liên kết')
  const address = dialog.getByRole('textbox', { name: 'Địa chỉ' })
  await address.fill('https://example.com/')
  await expectAccessible(page)
  await address.press('Enter')
  await keyboard.press('End')
  const picture = page.waitForEvent('filechooser')
  await press(page, 'Hình ảnh')
  await (await picture).setFiles('public/images/buffalo-01-01.png')
  await text.locator('img').waitFor()
  await press(page, 'Video')
  await address.fill('https://example.com/video')
  await address.press('Enter')
  await text.locator('iframe').waitFor({ state: 'attached' })

  // The Tab key leaves the editor.
  await text.press('Tab')
  expect(await text.evaluate((element) => element === document.activeElement)).toBe(false)
  const formatted = async () =>
    (await text.innerHTML()).replace(/data:[^"]*| data-language="plain"/g, '')
  const originalHtml = await formatted()
  await press(page, 'Tạo mới')
  const saved = rowOf(page, 'Bài viết đầy đủ')
  await saved.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await text.waitFor()
  await expect.poll(formatted).toBe(originalHtml)
  await press(page, 'Hủy')

  await saved.getByRole('button', { name: 'Xóa' }).click()
  await press(page, 'Xác nhận xóa')
  await saved.waitFor({ state: 'detached' })
  await press(page, 'Tạo bài viết tự động')
  await dialog.getByRole('switch').click()
  await expectAccessible(page)
})

test.each([
  ['a phone', phone.viewport],
  // The page is so short that it couldn't scroll far enough.
  ['a laptop', { width: 1366, height: 625 }],
])(
  'keeps the rows in place when the bar for selected posts appears and disappears, on %s',
  async (_, viewport) => {
    const page = await openPage('/admin/blogs/posts', { viewport, as: await signInAdministrator() })
    const checkbox = page
      .getByRole('cell')
      .getByLabel(/^Chọn /)
      .nth(1)
    const getTop = async () => Math.round((await checkbox.boundingBox())!.y)
    await checkbox.waitFor()
    await waitForFont(page) // the font moves the rows
    for (const scrollPosition of [0, 300]) {
      await page.evaluate((top) => window.scrollTo(0, top), scrollPosition)
      const top = await getTop()
      const deselect = page.getByRole('button', { name: 'Bỏ chọn' })
      for (const [pressed, count] of [
        [checkbox, 1],
        [checkbox, 0],
        [checkbox, 1],
        [deselect, 0],
      ] as const) {
        await pressed.dispatchEvent('click') // unlike `click()`, doesn't scroll
        await expect.poll(() => deselect.count()).toBe(count)
        await waitForRender(page)
        expect(await getTop()).toBe(top)
      }
    }
  },
)
