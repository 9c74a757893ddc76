import { expect, test } from 'vitest'
import { signInAdministrator, expectAccessible, openPage, phone } from './browser'

test('creates a campaign from a template, and sends the campaign once after a double click', async () => {
  const page = await openPage('/admin/email-templates', {
    ...phone,
    as: await signInAdministrator(),
  })
  page.on('dialog', (dialog) => dialog.accept())
  await page.getByRole('cell').first().waitFor()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Tạo Template' }).click()
  await page.getByLabel('Tên template').fill('Mùa thu')
  await page.getByLabel('Nội dung template').fill('<p>Chào {{name}}</p>')
  await page.getByRole('button', { name: 'Trích xuất biến' }).click()
  await page.getByText('{{name}}', { exact: true }).waitFor()
  await expectAccessible(page)
  await page.getByLabel('Tiêu đề email').fill('Thu đã về')
  await page.getByLabel('Tiêu đề email').press('Enter')
  await page.getByRole('row').filter({ hasText: 'Mùa thu' }).waitFor()

  await page.goto('/admin/email-campaigns')
  await page.getByRole('cell').first().waitFor()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Tạo Campaign' }).click()
  await page.getByLabel('Template email').selectOption('Mùa thu')
  await page.getByRole('radio', { name: 'Chọn từ danh sách leads' }).check()
  await page.getByRole('checkbox').first().check()
  await expectAccessible(page)
  await page.getByLabel('Tên chiến dịch').fill('Gửi mùa thu')
  // The browser returns an empty value for an incomplete date. Without an error, the mails would be sent at once.
  const schedule = page.getByLabel('Lên lịch gửi (tùy chọn)')
  await schedule.pressSequentially('12')
  await page.getByLabel('Tên chiến dịch').press('Enter')
  await page.getByText('Vui lòng nhập đầy đủ hoặc để trống').waitFor()
  await schedule.press('Backspace')
  await page.getByLabel('Tên chiến dịch').press('Enter')

  const sendRequests: string[] = []
  page.on('request', (request) => {
    if (request.url().endsWith('/send')) sendRequests.push(request.url())
  })
  const row = page.getByRole('row').filter({ hasText: 'Gửi mùa thu' })
  await row.getByRole('button', { name: 'Gửi ngay' }).dblclick()
  await row.getByText('1 đã gửi').waitFor()
  expect(sendRequests).toHaveLength(1)
})
