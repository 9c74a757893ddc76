import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { administrator, expectAccessible, openPage, phone } from './browser'

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click()
const rowOf = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text })

test('a post with all that the editor offers looks the same when it is opened again', async () => {
  const page = await openPage('/admin/blogs', { as: await administrator(), ...phone })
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
  const line = async (words: string) => {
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
  await line('Mở đầu')
  await choose('Màu chữ', '#e60000')
  await keyboard.type('đỏ')
  await press(page, 'Xóa định dạng')
  await line(' và  đen') // with two blanks
  await choose('Căn lề', 'center')
  await line('ở giữa')
  await press(page, 'Căn lề')
  await dialog.getByRole('button', { name: 'Căn trái' }).click()
  await press(page, 'Danh sách có dấu đầu dòng')
  await line('một')
  await line('hai')
  await press(page, 'Danh sách đánh số')
  await line('ba')
  await press(page, 'Danh sách đánh số')
  await press(page, 'Khối mã')
  await line('')
  await line('if (a < b)')
  await line('  c()')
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

  // The way on by keyboard.
  await text.press('Tab')
  expect(await text.evaluate((element) => element === document.activeElement)).toBe(false)
  const formatted = async () =>
    (await text.innerHTML()).replace(/data:[^"]*| data-language="plain"/g, '')
  const written = await formatted()
  await press(page, 'Tạo mới')
  const saved = rowOf(page, 'Bài viết đầy đủ')
  await saved.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await text.waitFor()
  await expect.poll(formatted).toBe(written)
  await press(page, 'Hủy')

  await saved.getByRole('button', { name: 'Xóa' }).click()
  await press(page, 'Xác nhận xóa')
  await saved.waitFor({ state: 'detached' })
  await press(page, 'Tạo bài viết tự động')
  await dialog.getByRole('switch').click()
  await expectAccessible(page)
})
