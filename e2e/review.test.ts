import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  postToApi,
  waitForRender,
  enabledButton,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  phone,
} from './browser'

const button = (page: Page, name: string) => page.getByRole('button', { name })
const dueLink = (page: Page, name: string) => page.getByRole('link', { name })

test('reviews words by keyboard and sentences by voice, and then counts fewer due items', async () => {
  const learner = await newLearner()
  for (const id of [1, 2]) {
    await postToApi('/favorite-vocabularies', { vocabulary_id: id }, learner.token)
    await postToApi('/favorite-sentences', { sentence_id: id }, learner.token)
  }
  const page = await openPage('/review', { ...phone, as: learner })
  await dueLink(page, '2 từ đang chờ bạn').waitFor()
  await expectAccessible(page)

  await dueLink(page, '2 từ đang chờ bạn').press('Enter')
  await expectAddress(page, '/review/vocabulary')
  await page.locator('h1:focus').waitFor() // the heading of the new page has the focus
  await button(page, 'morning').press('Enter')
  await button(page, 'buổi sáng').waitFor()
  await expectAccessible(page)
  await button(page, 'Nhớ rõ').focus()
  await page.keyboard.down('Enter')
  await page.getByText('2/2').waitFor()
  await enabledButton(page, 'Nhớ rõ').waitFor()
  await page.keyboard.down('Enter') // the key is still held down
  await waitForRender(page)
  expect(await enabledButton(page, 'Nhớ rõ').count()).toBe(1)
  await page.keyboard.up('Enter')
  await expect
    .poll(async () => {
      await page.keyboard.press('Enter')
      return page.getByRole('heading', { name: /Chúc mừng/ }).isVisible()
    })
    .toBe(true)
  await expectAccessible(page)
  await button(page, 'Về trang ôn tập').click()
  // The favorites aren't due any more either, because they are the same words.
  await expect.poll(() => page.getByText('Không có từ nào cần ôn tập').count()).toBe(2)

  await dueLink(page, '2 câu hội thoại').click()
  await button(page, 'Bắt đầu ghi âm').click()
  await page.getByText('90%').waitFor()
  await button(page, 'Không nhớ').click()
  await page.getByText('2/2').waitFor()
  await expect
    .poll(async () => {
      await button(page, 'Nhớ rõ')
        .click({ timeout: 500 })
        .catch(() => {})
      return page.getByRole('heading', { name: /Chúc mừng/ }).isVisible()
    })
    .toBe(true)
  await button(page, 'Về trang ôn tập').click()
  await dueLink(page, '1 câu hội thoại').waitFor()

  await dueLink(page, 'Danh sách yêu thích').click()
  await page.getByRole('heading', { name: 'morning' }).waitFor()
  await expectAccessible(page)
  await button(page, 'Xóa khỏi danh sách yêu thích').first().click()
  await page.getByRole('heading', { name: 'morning' }).waitFor({ state: 'detached' })
  await page.getByRole('tab', { name: 'Câu' }).click()
  await page.getByText('Good morning, my name is Anna.').waitFor()
  await expectAccessible(page)
  const focused = page.locator(':focus')
  // The list reloads slowly, and the focus has to stay in place.
  await page.route('**/api/favorite-sentences*', async (route) => {
    if (route.request().method() === 'GET') await waitForRender(page)
    await route.continue()
  })
  await button(page, 'Xóa khỏi danh sách yêu thích').first().press('Enter')
  await page.getByText('Good morning, my name is Anna.').waitFor({ state: 'detached' })
  await expect.poll(() => focused.getAttribute('aria-label')).toBe('Xóa khỏi danh sách yêu thích')
  await page.keyboard.press('Enter')
  await page.getByRole('status').filter({ hasText: 'Chưa có câu yêu thích' }).waitFor()
  await expect.poll(() => focused.textContent()).toBe('Danh sách yêu thích')
  await page.unrouteAll({ behavior: 'wait' })
})
