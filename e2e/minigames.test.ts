import { expect, test } from 'vitest'
import { expectAccessible, expectAddress, newLearner, openPage, phone } from './browser'

test('cards and letters are played from the page of games, by keyboard alone', async () => {
  const page = await openPage('/minigames', { ...phone, as: await newLearner() })
  await page.getByRole('link', { name: /Memory Card/ }).press('Enter')
  await expectAddress(page, '/minigames/memory-card')
  const cards = page.locator('li button:first-child')
  const names = () => cards.evaluateAll((all) => all.map((card) => card.ariaLabel!))
  const isTurned = (name: string) => !name.startsWith('Memory')
  await cards.nth(0).press('Enter')
  await cards.nth(1).press('Enter')
  await cards.nth(2).press('Enter')
  expect((await names()).filter(isTurned)).toHaveLength(2)
  await expectAccessible(page)

  await page.getByRole('button', { name: 'Về trang trò chơi' }).press('Enter')
  await page.getByRole('link', { name: /Word Puzzle/ }).press('Enter')
  await page.getByRole('button', { name: /^Gợi ý/ }).press('Enter')
  const letters = page.getByText('Chọn chữ cái:').locator('xpath=..').getByRole('button')
  const count = await letters.count()
  await letters.first().focus()
  // The next letter takes the place of the one that was used, and the focus with it.
  for (let i = 1; i < count; i++) await page.keyboard.press('Enter')
  await expect.poll(() => letters.count()).toBe(1)
  await expectAccessible(page)
})
