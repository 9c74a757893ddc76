import { expect, test } from 'vitest'
import {
  signInAdministrator,
  newEnrolledLearner,
  desktop,
  expectAccessible,
  keepToastOpen,
  openPage,
  phone,
} from './browser'

test('shows a new affiliate link to learners and counts their clicks', async () => {
  const page = await openPage('/admin/affiliates', { ...phone, as: await signInAdministrator() })
  await page.getByRole('button', { name: 'Thêm mới' }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Tiêu đề').fill('Từ điển bỏ túi')
  await dialog.getByLabel('URL *').fill('javascript:alert(1)')
  await dialog.getByRole('button', { name: 'Thêm mới' }).click()
  await dialog.getByText('URL không đúng định dạng').waitFor()
  await expectAccessible(page)
  await dialog.getByLabel('URL *').fill('https://example.com/tu-dien')
  await dialog.getByLabel('Vị trí').fill('0')
  await dialog.getByRole('button', { name: 'Thêm mới' }).click()
  const row = page.getByRole('row').filter({ hasText: 'Từ điển bỏ túi' })
  await row.waitFor()
  await expectAccessible(page)

  const learner = await openPage('/utility', { ...phone, as: await newEnrolledLearner() })
  await learner.context().route('https://example.com/**', (route) => route.fulfill({ body: '' }))
  const opened = learner.waitForEvent('popup')
  await learner.getByRole('link', { name: /Từ điển bỏ túi/ }).click()
  await opened
  const clicks = async () => {
    await page.reload()
    return row.getByRole('cell').nth(3).textContent()
  }
  await expect.poll(clicks).toMatch(/^1(?!\d)/)
})

test('refuses to delete a plan with subscribers, and lists its subscriptions', async () => {
  const page = await openPage('/admin/price-plans', { ...phone, as: await signInAdministrator() })
  const plan = page.getByRole('row').filter({ hasText: 'Gói Tháng' })
  await plan.getByRole('button', { name: 'Xóa' }).click()
  await page.getByRole('button', { name: 'Xác nhận xóa' }).click()
  await page.getByRole('dialog').getByText('Không thể xóa gói giá đang có người đăng ký').waitFor()
  await page.keyboard.press('Escape')
  await plan.getByRole('button', { name: 'Chỉnh sửa' }).click()
  await page.getByLabel('Thêm tính năng mới...').fill('Học nhóm')
  await page.getByLabel('Thêm tính năng mới...').press('Enter')
  await expectAccessible(page)
  await page.getByLabel('Thêm tính năng mới...').fill('Học ngoại tuyến') // typed, but not added to the list
  await page.getByRole('button', { name: 'Cập nhật' }).click()
  await page.getByText('Cập nhật gói giá thành công').waitFor()
  await plan.getByRole('button', { name: 'Chỉnh sửa' }).click()
  for (const feature of ['Học nhóm', 'Học ngoại tuyến']) await page.getByText(feature).waitFor()
  await page.getByRole('button', { name: 'Hủy', exact: true }).click()
  await expectAccessible(page)

  await plan.getByRole('link', { name: 'Xem đăng ký' }).click()
  await page.getByRole('heading', { name: 'Đăng ký theo gói' }).waitFor()
  const active = page.getByRole('row').filter({ hasText: 'Đang hoạt động' }).first()
  const before = await active.textContent()
  await active.getByRole('checkbox').click()
  await page.getByLabel('Hành động').selectOption('Gia hạn 30 ngày')
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Thực hiện' }).click()
  await page.getByText('Thực hiện hành động hàng loạt thành công').waitFor()
  await expect.poll(() => active.textContent()).not.toBe(before)
  await active.getByRole('button', { name: 'Gia hạn' }).click()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Hủy', exact: true }).click()
  await active.getByRole('button', { name: 'Hủy đăng ký' }).click()
  await page.getByLabel('Lý do hủy đăng ký').fill('Đổi gói')
  await expectAccessible(page)
})

test('shows toasts beside the buttons of the rows, and above them on phones', async () => {
  const administrator = await signInAdministrator()
  for (const device of [desktop, phone]) {
    const page = await openPage('/admin/price-plans', { ...device, as: administrator })
    const buttons = page
      .getByRole('cell')
      .filter({ has: page.getByRole('button', { name: 'Xóa' }) })
    await buttons
      .last()
      .getByRole('button', { name: /^(Tắt|Bật)$/ })
      .click()
    const toast = page.locator('[data-sonner-toast][data-mounted=true]')
    await keepToastOpen(toast)
    const cell = (await buttons.last().boundingBox())!
    const isClearOfButtons = async () => {
      const { x, y, width, height } = (await toast.boundingBox())!
      return device === phone ? y + height < cell.y : x + width < cell.x
    }
    await expect.poll(isClearOfButtons).toBe(true)
  }
})
