import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  addressOf,
  signInAdministrator,
  postToApi,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  phone,
} from './browser'

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true })
const secondCells = async (page: Page) => {
  await page.getByRole('cell').first().waitFor()
  return page.locator('tbody td:nth-child(2)').allTextContents()
}

test('keeps the order of the cards when a flashcard set is saved again', async () => {
  const page = await openPage('/admin/flashcards', { as: await signInAdministrator(), ...phone })
  const dialog = page.getByRole('dialog')
  await page.getByRole('cell').first().waitFor()
  await expectAccessible(page)
  await button(page, 'Gen AI').click()
  await button(page, 'Tạo bằng AI').click()
  await dialog.getByText('Bài học là bắt buộc').waitFor()
  await expectAccessible(page)
  await button(page, 'Hủy').click()

  await page.getByRole('link', { name: 'Tạo mới' }).click()
  await page.getByLabel('Tên Bộ Thẻ').first().fill('Sáu từ')
  const addButtons = page.getByRole('button', { name: /^Thêm / })
  await addButtons.nth(4).waitFor()
  const words: string[] = []
  for (let i = 0; i < 5; i += 1) {
    words.push((await addButtons.nth(i).getAttribute('aria-label'))!.replace('Thêm ', ''))
    await addButtons.nth(i).click()
  }
  await button(page, 'Tạo mới').click()
  await expectAccessible(page)
  await dialog.getByLabel('Từ vựng *').first().fill('umbrella')
  await dialog.getByLabel('Từ vựng *').last().fill('cái ô')
  await button(page, 'Tạo mới').click()
  await button(page, 'Thêm umbrella').click()

  const first = page.getByRole('listitem', { name: words[0], exact: true })
  await first.getByLabel('Ngữ cảnh').fill('At the end')
  // The row moves while the number is typed, and the field has to keep the focus.
  await first.getByLabel('Thứ tự').focus()
  await page.keyboard.press('ControlOrMeta+A')
  await page.keyboard.type('70')
  expect(await first.getByLabel('Thứ tự').inputValue()).toBe('70')
  await expectAccessible(page)
  await button(page, 'Gửi').click()
  await expectAddress(page, '/admin/flashcards')

  const expected = [...words.slice(1), 'umbrella', words[0]]
  const open = (name: string) =>
    page.getByRole('row', { name: 'Sáu từ' }).getByRole('link', { name }).click()
  await open('Xem')
  expect(await secondCells(page)).toEqual(expected)
  await expectAccessible(page)
  const id = addressOf(page).split('/').at(-1)!

  await page.getByRole('link', { name: 'Chỉnh Sửa' }).click()
  await expect.poll(() => first.getByLabel('Ngữ cảnh').inputValue()).toBe('At the end')
  await button(page, 'Gửi').click()
  await expectAddress(page, '/admin/flashcards')
  await open('Xem')
  expect(await secondCells(page)).toEqual(expected)

  const cards = await openPage(`/flashcard/${id}`, { as: await newLearner() })
  await button(cards, expected[0]!).waitFor()
  await cards.getByText('1/6').waitFor()
})

test('resets the progress of one learner and keeps that of another', async () => {
  const learners = [await newLearner(), await newLearner()]
  for (const [i, { token }] of learners.entries()) {
    for (const vocabulary_id of [1, 2]) {
      await postToApi('/vocabulary-progress', { vocabulary_id, familiarity_level: 3 + i }, token)
    }
  }
  const page = await openPage('/admin/flashcards/1/progress', {
    as: await signInAdministrator(),
    ...phone,
  })
  const [reset, unchanged] = learners.map(({ email }) =>
    page.getByRole('main').locator('section', { hasText: email }),
  )
  await reset!.getByText('buổi sáng').waitFor()
  const figures = await unchanged!.innerText()
  await reset!.getByRole('button', { name: 'Đặt Lại Tiến Độ' }).click()
  await expectAccessible(page)
  await button(page, 'Đặt Lại').click()
  await page.getByText('Đã đặt lại tiến độ học thành công').waitFor()
  await expect.poll(() => reset!.count()).toBe(0)
  expect(await unchanged!.innerText()).toBe(figures)
})
