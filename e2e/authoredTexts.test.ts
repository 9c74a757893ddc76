import type { Page, Route } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  addressOf,
  signInAdministrator,
  expectAccessible,
  expectAddress,
  goToNextLine,
  keepToastOpen,
  newLearner,
  openPage,
  phone,
} from './browser'

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last().click()

test('creates a conversation with recordings, in which learners can play both roles', async () => {
  const page = await openPage('/admin/conversations', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  const field = (name: string) => dialog.last().getByLabel(name, { exact: true })
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)

  // Create the conversation with the keyboard only.
  await page.getByRole('button', { name: 'Tạo mới' }).focus()
  await page.keyboard.press('Enter')
  await dialog.getByLabel('Tiêu đề *').first().focus()
  await page.keyboard.type('On the roof')
  await page.keyboard.press('Tab')
  await page.keyboard.type('Two friends watch the stars.')
  await dialog.getByPlaceholder('Tên vai trò B').fill('Khách')
  await dialog.getByPlaceholder('Tiêu đề').fill('Trên mái nhà')
  await expectAccessible(page)
  await page.keyboard.press('Enter')
  await page.getByText('On the roof').waitFor()
  await page.getByRole('link', { name: 'Xem' }).first().focus()
  await page.keyboard.press('Enter')
  await page.getByText('Không có tin nhắn nào').waitFor()
  const id = addressOf(page).split('/').at(-1)!

  const lines = ['How are you today?', 'The stars are out.', 'Where do you come from?', 'Look up!']
  for (const [i, text] of lines.entries()) {
    await press(page, 'Thêm tin nhắn')
    if (i % 2) {
      await dialog.getByLabel('Vai trò *').selectOption('b')
      await press(page, '+ Thêm câu')
      await field('Tên câu tiếng Anh *').fill(text)
      await field('Phiên âm tiếng Anh (IPA) *').fill('/lʊk/')
      await dialog.last().getByPlaceholder('Tên câu').fill('Nhìn kìa!')
      await press(page, 'Tạo mới')
      await page.getByLabel('Tên câu tiếng Anh').waitFor({ state: 'detached' })
    } else {
      await field('Câu từ ngân hàng câu').fill(text)
      await page.getByRole('option', { name: text }).click()
    }
    if (i === 1) await expectAccessible(page)
    await press(page, 'Tạo mới')
    await page.getByRole('cell', { name: text }).first().waitFor()
  }

  await press(page, 'Tạo âm thanh')
  await dialog.getByLabel('Giọng nói cho App *').selectOption('Anna (Nữ)')
  await dialog.getByLabel('Giọng nói cho User *').selectOption('Ben (Nam)')
  await expectAccessible(page)
  await press(page, 'Tạo âm thanh')
  await expect.poll(() => page.locator('audio').count()).toBe(4)
  await expectAccessible(page)

  await page.getByRole('tab', { name: 'Gợi ý' }).click()
  await press(page, 'Thêm gợi ý')
  await dialog.getByLabel('Áp dụng cho tin nhắn').selectOption('B: Look up!')
  await dialog.getByLabel('Nội dung gợi ý *').fill('Point at the sky.')
  await expectAccessible(page)
  await press(page, 'Tạo mới')
  await page.getByRole('cell', { name: 'User Look up!' }).waitFor()

  const play = await openPage(`/conversation/${id}`, { as: await newLearner() })
  const countAudioRequests = () =>
    play.evaluate(
      () =>
        performance.getEntriesByType('resource').filter(({ name }) => name.includes('/audio?path='))
          .length,
    )
  await expect.poll(countAudioRequests).toBeGreaterThan(0)
  for (const role of ['App', 'Khách']) {
    await play.getByRole('button', { name: new RegExp(`^${role}`) }).click()
    for (const [i, text] of lines.entries()) {
      await play.getByRole('button', { name: text }).waitFor()
      if ((role === 'Khách') === (i % 2 === 1)) await goToNextLine(play)
    }
    await play.getByRole('button', { name: 'Học lại' }).click()
  }
})

test('publishes a story in both languages, without the recording that was removed', async () => {
  const page = await openPage('/admin/stories', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)

  await press(page, 'Thêm mới')
  await dialog.getByLabel('Tiêu đề *').first().fill('The Paper Boat')
  await dialog.getByLabel('Nội dung tiếng Anh *').fill('It floats.')
  await dialog.getByPlaceholder('Tiêu đề', { exact: true }).fill('Thuyền giấy')
  await dialog.getByPlaceholder('Nội dung', { exact: true }).fill('Thuyền nổi.')
  await dialog.locator('input[accept="image/*"]').setInputFiles('public/images/icon-152.png')
  for (const [i, voice] of ['Anna (female)', 'Ben (male)'].entries()) {
    await press(page, 'Add Audio')
    await dialog.getByLabel('File', { exact: true }).nth(i).setInputFiles('e2e/speech.wav')
    await dialog.getByLabel('Voice').nth(i).click()
    await page.getByRole('option', { name: voice }).click()
  }
  await expectAccessible(page)

  // After a refusal, the first wrong field has the focus, and the toast covers no button of the form.
  const errors = { title: ['Too short.'], slug: ['The slug is taken.'] }
  const refuse = (route: Route) => route.fulfill({ status: 422, json: { errors } })
  await page.route(/admin\/stories$/, refuse, { times: 1 })
  await press(page, 'Tạo mới')
  const toast = page.locator('[data-sonner-toast]', { hasText: 'Vui lòng kiểm tra lại thông tin' })
  await keepToastOpen(toast)
  await dialog.getByText('The slug is taken.').waitFor()
  await dialog.getByText('Too short.').waitFor()
  const toastBottom = () => toast.boundingBox().then((box) => box && box.y + box.height)
  const save = dialog.getByRole('button', { name: 'Tạo mới', exact: true })
  await expect.poll(toastBottom).toBeLessThan((await save.boundingBox())!.y)
  const focused = () => page.evaluate(() => document.activeElement!.getAttribute('name'))
  await expect.poll(focused).toBe('title')

  await press(page, 'Tạo mới')
  await page.getByText('Tạo câu truyện thành công').waitFor()

  await page.getByRole('link', { name: 'Xem chi tiết' }).first().click()
  await page.getByText('Thuyền nổi.').waitFor()
  await expectAccessible(page)
  const id = addressOf(page).split('/').at(-1)!
  await press(page, 'Chỉnh sửa')
  await press(page, 'Xóa audio 1')
  await press(page, 'Cập nhật')
  await page.getByText('Cập nhật câu truyện thành công').waitFor()

  const library = await openPage('/admin/audios', { as: await signInAdministrator() })
  await library.getByLabel('Loại đối tượng').selectOption('Câu chuyện')
  await press(library, 'Lọc')
  const rows = () => library.getByRole('row').allTextContents()
  await expect.poll(rows).toEqual([expect.anything(), expect.stringMatching(/Ben.*ID: \d+/)])

  const reader = await openPage('/utility/stories', { as: await newLearner(), ...phone })
  await reader.getByRole('searchbox').fill('paper boat')
  await expect.poll(() => reader.locator('a[href^="/utility/stories/"]').count()).toBe(1)
  await reader.getByRole('link', { name: /The Paper Boat/ }).click()
  await expectAddress(reader, `/utility/stories/${id}`)
  await reader.getByText('It floats.').waitFor()
  await reader.getByRole('button', { name: 'Switch to Vietnamese' }).click()
  await reader.getByText('Thuyền nổi.').waitFor()
})
