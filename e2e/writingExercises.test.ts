/*
 * Follows one writing exercise through its whole life in the admin pages: creation, three
 * sentences, a correction, a change of type and deletion. The steps share one page and build on
 * each other. `rows` matches whichever table is currently shown, first the exercises, then the
 * sentences, and at the end the exercises again.
 */
import { expect, test } from 'vitest'
import { signInAdministrator, expectAccessible, expectAddress, openPage, phone } from './browser'

test('adds three sentences to a writing exercise, and corrects one of them in the table', async () => {
  const page = await openPage('/admin/writing', { as: await signInAdministrator(), ...phone })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const rows = page.locator('tbody tr')
  await rows.first().waitFor()
  await expectAccessible(page)
  await press('Gen AI')
  await page.getByRole('dialog').waitFor()
  await expectAccessible(page)
  await press('Hủy')

  // Create the exercise with the keyboard only.
  await page.getByRole('link', { name: 'Tạo mới' }).press('Enter')
  // Enter in the empty field submits the form, which must report the missing title.
  await page.getByLabel('Tiêu Đề').press('Enter')
  await page.getByText('Tiêu đề là bắt buộc').waitFor()
  await expectAccessible(page)
  await page.getByLabel('Tiêu Đề').focus()
  await page.keyboard.type('Ba câu')
  await page.keyboard.press('Enter')
  await page.getByRole('heading', { name: 'Ba câu' }).waitFor()

  const english = page.getByLabel('Văn bản tiếng Anh')
  // "Too." is wrong on purpose: the quick edit below turns it into "Two.".
  for (const [text, translation] of [
    ['One.', 'Một.'],
    ['Too.', 'Hai.'],
    ['Three.', 'Ba.'],
  ]) {
    await press('Add Segment')
    await english.fill(text!)
    await page.getByLabel('Văn bản tiếng Việt').fill(translation!)
    await press('Tạo')
    // Waiting for each row before adding the next keeps the sentences in a known order.
    await rows.filter({ hasText: text }).waitFor()
  }
  await rows.nth(1).getByRole('button', { name: 'Quick Edit' }).click()
  await english.fill('Two.')
  await expectAccessible(page)
  await press('Update Subtitle')
  const texts = () => page.locator('tbody td:nth-child(3)').allTextContents()
  // Comparing the whole list also proves that the edit left the order and the other sentences
  // alone.
  await expect.poll(texts).toEqual(['One.', 'Two.', 'Three.'])

  await page.getByRole('link', { name: 'Chỉnh Sửa' }).click()
  await page.getByLabel('Loại bài viết').selectOption('Dịch và viết lại')
  await press('Sửa')
  await expectAddress(page, '/admin/writing')
  const row = rows.filter({ hasText: 'Ba câu' })
  await row.getByText('Dịch và viết lại').waitFor()
  await row.getByRole('button', { name: 'Xóa' }).click()
  await expectAccessible(page)
  await press('Xác nhận xóa')
  await row.waitFor({ state: 'detached' })
})
