import { expect, test } from 'vitest'
import writeXlsxFile from 'write-excel-file/node'
import { signInAdministrator, expectAccessible, openPage, phone } from './browser'

test('imports sentences from a spreadsheet, and adds recordings to them', async () => {
  const page = await openPage('/admin/sentences', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  const rows = page.getByRole('row')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const inDialog = (name: string) => dialog.getByRole('button', { name, exact: true }).click()
  await rows.nth(1).waitFor()
  await expectAccessible(page)

  await press('Import Excel')
  const buffer = await writeXlsxFile([
    ['name', 'ipa', 'translate_vn'],
    ['The moon is bright.', null, 'Trăng sáng.'],
  ]).toBuffer()
  const mimeType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
  await dialog.getByLabel('Excel File').setInputFiles({ name: 'moon.xlsx', mimeType, buffer })
  await expectAccessible(page)
  await inDialog('Import')
  await dialog.waitFor({ state: 'hidden' })

  // Choose the filter with the keyboard only.
  await page.getByLabel('Hiển thị').focus()
  await page.keyboard.type('chưa có ipa')
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  const moon = rows.filter({ hasText: 'The moon is bright.' })
  await expect.poll(() => rows.count()).toBe(2)
  await moon
    .getByRole('button', { name: 'Chuyển đổi văn bản thành giọng nói (Tiếng Việt)' })
    .click()
  const spoken = page.waitForResponse('**/api/audio?path=*')
  await moon.getByRole('button', { name: 'Phát (Tiếng Việt)' }).click()
  expect((await spoken).ok()).toBe(true)

  await moon.getByRole('button', { name: 'Sửa' }).click()
  await dialog.getByLabel('Phiên âm tiếng Anh (IPA)').fill('/ðə muːn ɪz braɪt/')
  await inDialog('Add Audio')
  await dialog.getByLabel('File', { exact: true }).setInputFiles('e2e/speech.wav')
  await dialog.getByLabel('Voice').click()
  await page.getByRole('option', { name: 'Sophie (female)' }).click()
  await expectAccessible(page)
  await inDialog('Cập nhật')
  await page.getByText('Không tìm thấy câu nào').waitFor()
})

test('replaces the file of a recording, and deletes several recordings at once', async () => {
  const page = await openPage('/admin/audios', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const box = page.getByLabel(/^Chọn audio/)
  const name = (await box.first().getAttribute('aria-label'))!
  const other = (await box.nth(1).getAttribute('aria-label'))!
  const row = page.getByRole('row').filter({ has: page.getByLabel(name, { exact: true }) })
  await expectAccessible(page)

  await row.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await dialog.getByLabel('File Audio').setInputFiles('e2e/speech.wav')
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Cập nhật' }).click()
  await row.filter({ hasText: 'uploads/audios/' }).waitFor()
  const played = page.waitForResponse('**/storage/uploads/audios/**')
  await row.getByRole('button', { name: 'Phát audio' }).click()
  expect((await played).ok()).toBe(true)

  await press('Thống kê')
  await dialog.getByText('Theo giọng đọc').waitFor()
  await expectAccessible(page)
  await dialog.getByRole('button').first().click()
  await page.getByLabel(name, { exact: true }).check()
  await page.getByLabel(other, { exact: true }).check()
  await press('Xóa (2)')
  await press('Xác nhận xóa')
  await page.getByText('Xóa 2 audio thành công').waitFor()
  await row.waitFor({ state: 'detached' })
})
