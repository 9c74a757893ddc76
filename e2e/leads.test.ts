import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { signInAdministrator, expectAccessible, openPage, phone } from './browser'

test('imports leads from the template, and assigns, edits and deletes them', async () => {
  const page = await openPage('/admin/leads', { ...phone, as: await signInAdministrator() })
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click()
  const row = page.getByRole('row').filter({ hasText: 'nguyenvana@example.com' })

  await press('Import Leads')
  const saved = page.waitForEvent('download')
  await press('Tải Template')
  const template = await saved
  expect(template.suggestedFilename()).toBe('leads_import_template.csv')
  const chooser = page.waitForEvent('filechooser')
  await press('Nhấp để chọn file')
  await (
    await chooser
  ).setFiles({
    name: 'leads.csv',
    mimeType: 'text/csv',
    buffer: readFileSync(await template.path()),
  })
  await press('Import Leads')
  await page.getByText('Đã import: 1 leads').waitFor()
  await expectAccessible(page)
  await press('Đóng')

  await row.getByRole('checkbox').check()
  await press('Hành động (1)')
  await page.getByLabel('Chọn hành động').selectOption('Phân công cho Admin')
  await page.getByLabel('Admin phụ trách').last().selectOption({ index: 1 })
  await expectAccessible(page)
  await press('Thực hiện')
  await row.getByText('Quản trị').waitFor()

  await row.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await page.getByLabel('Tên *').fill('Nguyễn Văn B')
  await expectAccessible(page)
  await press('Cập nhật')
  await row.getByText('Nguyễn Văn B').waitFor()

  await expectAccessible(page)
  await row.getByRole('button', { name: 'Xóa' }).click()
  await press('Xác nhận xóa')
  await row.waitFor({ state: 'detached' })
})
