import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  signInAdministrator,
  newEnrolledLearner,
  expectAccessible,
  openPage,
  phone,
} from './browser'

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).first().click()
const rowOf = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text })
const inRow = (page: Page, text: string, button: string) =>
  rowOf(page, text).getByRole('button', { name: button, exact: true })

test('resets the quota of an API key, and never caches the credentials', async () => {
  const page = await openPage('/admin/api-providers', {
    as: await signInAdministrator(),
    ...phone,
    serviceWorkers: 'allow',
  })
  await page.waitForFunction(() => navigator.serviceWorker.controller)
  const dialog = page.getByRole('dialog')
  await rowOf(page, 'Giọng đọc mẫu').waitFor()
  await expectAccessible(page)
  await press(page, 'Thêm mới')
  await dialog.getByLabel('Tên nhà cung cấp API').fill('Dịch thuật')
  await dialog.getByLabel('Danh mục').selectOption('Translation')
  await expectAccessible(page)
  await dialog.getByRole('button', { name: 'Tạo mới' }).dblclick()
  await rowOf(page, 'Dịch thuật').getByRole('link', { name: 'API Keys' }).click()

  await page.getByRole('heading', { name: 'API Keys - Dịch thuật' }).waitFor()
  for (const name of ['Một lần', 'Nhiều lần']) {
    await press(page, 'Thêm mới')
    await dialog.getByLabel('Nhà cung cấp API').selectOption('Dịch thuật (translation)')
    await dialog.getByLabel('Tên khóa API').fill(name)
    await dialog.getByLabel('Thông tin xác thực').fill('very-secret')
    if (name === 'Một lần') {
      await dialog.getByLabel('Giới hạn request').fill('1')
      await expectAccessible(page)
    }
    await press(page, 'Tạo mới')
    await rowOf(page, name).waitFor()
  }

  await inRow(page, 'Một lần', 'Kiểm tra').click()
  await page.getByText('API key hoạt động tốt').waitFor()
  await press(page, 'Lọc')
  await rowOf(page, 'Một lần').getByText('1/1', { exact: true }).waitFor()
  await expectAccessible(page)
  await inRow(page, 'Một lần', 'Kiểm tra').click()
  await page.getByText('API key đã hết quota').waitFor()
  await inRow(page, 'Một lần', 'Xem logs').click()
  await dialog.getByText('429').waitFor()
  expect(await dialog.getByRole('row').count()).toBe(3)
  await expectAccessible(page)
  await press(page, 'Đóng')
  await inRow(page, 'Một lần', 'Reset quota').click()
  await rowOf(page, 'Một lần').getByText('0/1', { exact: true }).waitFor()

  await press(page, 'Thống kê')
  await dialog.getByText('Total Requests').waitFor()
  await expectAccessible(page)

  const cachedTexts = () =>
    page.evaluate(async () => {
      // Cache at least one response: the test would always pass with an empty cache.
      await fetch('/api/levels')
      const texts: string[] = []
      for (const name of await caches.keys()) {
        const cache = await caches.open(name)
        for (const request of await cache.keys()) {
          if (request.url.includes('/api/')) texts.push(await (await cache.match(request))!.text())
        }
      }
      return texts.join('\n')
    })
  await expect.poll(cachedTexts).toContain('Beginner')
  expect(await cachedTexts()).not.toContain('very-secret')
})

test('finds an uploaded file by its tag, and downloads the same bytes', async () => {
  const page = await openPage('/admin/file-manager', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  const tree = page.getByRole('navigation', { name: 'Thư mục', exact: true })
  await tree.getByRole('button', { name: 'Bài giảng' }).click()
  await press(page, 'Âm thanh')
  await page.getByText('Thư mục này trống').waitFor()
  await press(page, 'Tải file lên')
  const bytes = Buffer.from(Array.from({ length: 1536 }, (_, i) => (i * 7) % 256))
  await dialog
    .locator('input[type=file]')
    .setInputFiles({ name: 'bài 1.bin', mimeType: 'application/octet-stream', buffer: bytes })
  await dialog.getByLabel('Tags').fill('chương một')
  await dialog.getByLabel('Tags').press('Enter')
  await expectAccessible(page)
  await press(page, 'Tải lên')
  await page.getByText('1.5 KB').waitFor()

  await tree.getByRole('button', { name: 'Thư mục gốc' }).click()
  await page.getByText('bài 1.bin').waitFor({ state: 'detached' })
  await expectAccessible(page)
  await press(page, 'chương một')
  const download = page.waitForEvent('download')
  await press(page, 'Tải xuống')
  expect((await download).suggestedFilename()).toBe('bài 1.bin')
  expect(readFileSync(await (await download).path())).toEqual(bytes)

  await page.getByLabel('Tìm kiếm file').fill('BAI 1')
  await page.getByLabel('Tìm kiếm file').press('Enter')
  await page.getByText('Tìm thấy 1 kết quả cho "BAI 1"').waitFor()
})

test('shows an issue report with its line breaks, and counts the reports of each status', async () => {
  const learner = await newEnrolledLearner()
  const content = `Âm thanh bị rè\nở câu ${learner.id}`
  const lesson = await openPage('/tasks/1?lesson=1', { as: learner })
  await press(lesson, 'Báo cáo lỗi')
  await lesson.getByLabel('Mô tả vấn đề:').fill(content)
  await press(lesson, 'Gửi báo cáo')
  await lesson.getByText(/gửi thành công/).waitFor()

  const page = await openPage('/admin/issue-reports', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  await rowOf(page, `ở câu ${learner.id}`).waitFor()
  await expectAccessible(page)
  await inRow(page, `ở câu ${learner.id}`, 'Xem chi tiết').click()
  expect(await dialog.getByText(`ở câu ${learner.id}`).innerText()).toBe(content)
  await expectAccessible(page)
  await dialog.getByLabel('Trạng thái:').selectOption('Đã từ chối')
  await press(page, 'Cập nhật')
  await dialog.waitFor({ state: 'hidden' })

  const rejected = page.getByText('Đã từ chối').first().locator('b')
  await expect.poll(() => rejected.innerText()).toBe('1')
  await inRow(page, `ở câu ${learner.id}`, 'Xóa').click()
  await press(page, 'Xác nhận xóa')
  await expect.poll(() => rejected.innerText()).toBe('0')
})

test('saves a setting that was switched off, and ignores a late response to an older filter', async () => {
  const page = await openPage('/admin/configs', { as: await signInAdministrator(), ...phone })
  await rowOf(page, 'registration').waitFor()
  await expectAccessible(page)
  await inRow(page, 'registration', 'Edit').click()
  await rowOf(page, 'registration').getByRole('combobox').selectOption('False')
  await expectAccessible(page)
  await inRow(page, 'registration', 'Save').click()
  await page.getByText('Configuration updated successfully').waitFor()
  await page.reload()
  await rowOf(page, 'registration').getByText('False').waitFor()

  await page.route('**/api/admin/configs?*group=general*', async (route) => {
    await page.waitForTimeout(800)
    await route.continue()
  })
  const late = page.waitForResponse('**/api/admin/configs?*group=general*')
  await page.getByLabel('Group').selectOption('general')
  await page.getByLabel('Group').selectOption('All Groups')
  await page.getByLabel('Search', { exact: true }).fill('theme')
  await rowOf(page, 'registration').waitFor({ state: 'hidden' })
  await rowOf(page, 'theme_color').waitFor()
  await late
  await page.waitForTimeout(100)
  expect(await page.getByRole('row').count()).toBe(2)

  await press(page, 'Bulk Edit')
  await page.getByLabel('Chọn Theme color').check()
  await expectAccessible(page)
  await press(page, 'Cancel')
  await press(page, 'Add Configuration')
  await page.getByRole('dialog').getByLabel('Type').selectOption('JSON')
  await expectAccessible(page)
})

test('shows the statistics of the period that was selected last, and exports the same rows', async () => {
  const page = await openPage('/admin/statistics', { as: await signInAdministrator(), ...phone })
  await page.getByLabel('Phân bố hoạt động người dùng').waitFor()
  await expectAccessible(page)
  await page.route('**/api/admin/statistics/activity?period=weekly*', async (route) => {
    await page.waitForTimeout(800)
    await route.continue()
  })
  const late = page.waitForResponse('**/api/admin/statistics/activity?period=weekly*')
  await page.getByRole('tab', { name: 'Xu hướng' }).click()
  await page.getByLabel('Chu kỳ').selectOption('Hàng tuần')
  await page.getByLabel('Chu kỳ').selectOption('Hàng tháng')
  const month = new Date().toISOString().slice(0, 7)
  await page.getByRole('cell', { name: month, exact: true }).waitFor()
  await late
  await page.waitForTimeout(100)
  await expectAccessible(page)

  const download = page.waitForEvent('download')
  await press(page, 'Xuất dữ liệu')
  expect((await download).suggestedFilename()).toMatch(
    new RegExp(`^thong-ke-hoat-dong-monthly-.*-den-${month}-..\\.csv$`),
  )
  const lines = readFileSync(await (await download).path(), 'utf8')
    .trim()
    .split('\n')
  expect(lines).toHaveLength(await page.getByRole('row').count())
  expect(lines.at(-1)).toMatch(new RegExp(`^"${month}",\\d+,`))
})
