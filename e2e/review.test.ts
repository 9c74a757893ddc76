import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  call,
  drawn,
  enabled,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  phone,
} from './browser'

const answer = (page: Page, name: string) => page.getByRole('button', { name })
const due = (page: Page, name: string) => page.getByRole('link', { name })

test('due words are reviewed by keyboard and sentences by voice, and the hub counts fewer', async () => {
  const learner = await newLearner()
  for (const id of [1, 2]) {
    await call('/favorite-vocabularies', { vocabulary_id: id }, learner.token)
    await call('/favorite-sentences', { sentence_id: id }, learner.token)
  }
  const page = await openPage('/review', { ...phone, as: learner })
  await due(page, '2 từ đang chờ bạn').waitFor()
  await expectAccessible(page)

  await due(page, '2 từ đang chờ bạn').press('Enter')
  await expectAddress(page, '/review/vocabulary')
  await page.locator('h1:focus').waitFor() // in a document of its own
  await answer(page, 'morning').press('Enter')
  await answer(page, 'buổi sáng').waitFor()
  await expectAccessible(page)
  await answer(page, 'Nhớ rõ').focus()
  await page.keyboard.down('Enter')
  await page.getByText('2/2').waitFor()
  await enabled(page, 'Nhớ rõ').waitFor()
  await page.keyboard.down('Enter') // still held
  await drawn(page)
  expect(await enabled(page, 'Nhớ rõ').count()).toBe(1)
  await page.keyboard.up('Enter')
  await expect
    .poll(async () => {
      await page.keyboard.press('Enter')
      return page.getByRole('heading', { name: /Chúc mừng/ }).isVisible()
    })
    .toBe(true)
  await expectAccessible(page)
  await answer(page, 'Về trang ôn tập').click()
  // Neither are the favorites due, which are the same words.
  await expect.poll(() => page.getByText('Không có từ nào cần ôn tập').count()).toBe(2)

  await due(page, '2 câu hội thoại').click()
  await answer(page, 'Bắt đầu ghi âm').click()
  await page.getByText('90%').waitFor()
  await answer(page, 'Không nhớ').click()
  await page.getByText('2/2').waitFor()
  await expect
    .poll(async () => {
      await answer(page, 'Nhớ rõ')
        .click({ timeout: 500 })
        .catch(() => {})
      return page.getByRole('heading', { name: /Chúc mừng/ }).isVisible()
    })
    .toBe(true)
  await answer(page, 'Về trang ôn tập').click()
  await due(page, '1 câu hội thoại').waitFor()

  await due(page, 'Danh sách yêu thích').click()
  await page.getByRole('heading', { name: 'morning' }).waitFor()
  await expectAccessible(page)
  await answer(page, 'Xóa khỏi danh sách yêu thích').first().click()
  await page.getByRole('heading', { name: 'morning' }).waitFor({ state: 'detached' })
  await page.getByRole('tab', { name: 'Câu' }).click()
  await page.getByText('Good morning, my name is Anna.').waitFor()
  await expectAccessible(page)
  const focused = page.locator(':focus')
  // The renewed list comes slowly, and takes no focus away.
  await page.route('**/api/favorite-sentences*', async (route) => {
    if (route.request().method() === 'GET') await drawn(page)
    await route.continue()
  })
  await answer(page, 'Xóa khỏi danh sách yêu thích').first().press('Enter')
  await page.getByText('Good morning, my name is Anna.').waitFor({ state: 'detached' })
  await expect.poll(() => focused.getAttribute('aria-label')).toBe('Xóa khỏi danh sách yêu thích')
  await page.keyboard.press('Enter')
  await page.getByRole('status').filter({ hasText: 'Chưa có câu yêu thích' }).waitFor()
  await expect.poll(() => focused.textContent()).toBe('Danh sách yêu thích')
  await page.unrouteAll({ behavior: 'wait' })
}, 60_000)
