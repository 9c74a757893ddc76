/*
 * Takes a single word, "lighthouse", through the admin vocabulary page in a real browser: import
 * from a spreadsheet, edit, export and deletion. Each step works on what the step before it left
 * behind, so the order of the steps matters. A second, independent test checks how undo treats
 * pasted text. Between the steps, waits for visible text or rows show that the page has caught up,
 * and accessibility checks cover the states in between.
 */
import { expect, test } from 'vitest'
import readXlsxFile from 'read-excel-file/node'
import writeXlsxFile from 'write-excel-file/node'
import { signInAdministrator, expectAccessible, openPage, phone } from './browser'

test('imports words from a spreadsheet, edits them and exports them again', async () => {
  const admin = await signInAdministrator()
  const page = await openPage('/admin/vocabulary', { as: admin, ...phone })
  const dialog = page.getByRole('dialog')
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  // Row 0 holds the column headings, so row 1 is the first word. Waiting for it makes the
  // accessibility check cover a filled table.
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)

  await press('Nhập File')
  const buffer = await writeXlsxFile([
    ['word', 'word_type', 'definition', 'level', 'category_id'],
    ['lighthouse', 'noun', 'A tower with a light for ships', 'beginner', 2],
  ]).toBuffer()
  const mimeType = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
  const file = { name: 'words.xlsx', mimeType, buffer }
  await dialog.locator('input[type=file]').setInputFiles(file)
  await expectAccessible(page)
  await press('Nhập dữ liệu')
  await dialog.getByText('Đã nhập thành công 1 từ vựng từ file EXCEL.').waitFor()
  await press('Hủy')

  // A locator searches again at each use, so `row` still finds the word after the table has been
  // drawn anew.
  const row = page.getByRole('row').filter({ hasText: 'lighthouse' })
  await row.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await dialog.getByRole('button', { name: 'Add Audio' }).click()
  await dialog.getByLabel('File', { exact: true }).setInputFiles('e2e/speech.wav')
  await dialog.getByLabel('Default').check()
  await dialog.getByLabel('Từ vựng *').last().fill('ngọn hải đăng')
  await expectAccessible(page)
  await press('Cập nhật')
  await row.filter({ hasText: 'ngọn hải đăng' }).waitFor({ state: 'attached' })
  const found = await page.request.get('/api/vocabularies/word/lighthouse')
  expect((await found.json()).data).toMatchObject({
    word_vn: 'ngọn hải đăng',
    audio: expect.stringMatching(/\.wav$/),
  })

  await page.getByLabel('Tìm kiếm', { exact: true }).last().fill('lighthouse')
  await press('Tìm kiếm')
  // The headings and the one match make two rows. The count is polled because the results arrive
  // some time after the click.
  await expect.poll(() => page.getByRole('row').count()).toBe(2)
  // Start listening before the click, or a fast download could be missed.
  const download = page.waitForEvent('download')
  await press('Xuất Excel')
  const saved = await download
  expect(saved.suggestedFilename()).toMatch(/^vocabularies-.*\.xlsx$/)
  const [sheet] = await readXlsxFile(await saved.path())
  // Flattening the cells keeps the check independent of columns and row order.
  expect(sheet!.data.flat()).toEqual(expect.arrayContaining(['lighthouse', 'ngọn hải đăng', 'A1']))

  await row.getByRole('button', { name: 'Xóa' }).click()
  await expectAccessible(page)
  await press('Xác nhận xóa')
  // The search for "lighthouse" still applies, so the table is empty once this word is gone.
  await page.getByText('Không có từ vựng nào').waitFor()

  const categories = await openPage('/admin/vocabulary-categories', { as: admin, ...phone })
  await categories.getByRole('row').nth(1).waitFor()
  await expectAccessible(categories)
  await categories.getByRole('button', { name: 'Sửa', exact: true }).first().click()
  await expectAccessible(categories)
})

test('undoes a pasted spreadsheet cell, but not the text typed before it', async () => {
  const page = await openPage('/admin/vocabulary', { as: await signInAdministrator() })
  await page.getByRole('button', { name: 'Tạo mới' }).click()
  const field = page.getByLabel('Định nghĩa').first()
  await field.pressSequentially('a cup ')
  // Browsers insert no text for a paste event that a script creates, so the text can only come
  // from the page's own handler. The copied cell ends in a line break, which must not reach the
  // field.
  await field.evaluate((element) => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/plain', 'of tea\n')
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
  })
  await expect.poll(() => field.inputValue()).toBe('a cup of tea')
  await page.keyboard.press('ControlOrMeta+Z')
  await expect.poll(() => field.inputValue()).toBe('a cup ')
})
