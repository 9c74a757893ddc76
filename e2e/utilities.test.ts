import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { expectAccessible, expectAddress, newLearner, openPage, phone, signIn } from './browser'

/** Returns the speed of each recording that is playing. */
const playbackRates = (page: Page) =>
  page.evaluate(() =>
    [...document.querySelectorAll('audio')]
      .filter((player) => !player.paused)
      .map((player) => player.playbackRate),
  )

test('opens the stories after signing in, and stops the recording when the learner leaves a story', async () => {
  const page = await openPage('/utility', phone)
  await page.getByRole('link', { name: /QC/ }).waitFor()
  await expectAccessible(page)
  await page.getByRole('link', { name: /Truyện Ngắn/ }).click()
  await expectAddress(page, '/login')
  await signIn(page, await newLearner())
  await expectAddress(page, '/utility/stories')
  await page.getByRole('link', { name: /QC/ }).waitFor()
  await expectAccessible(page)

  await page.getByRole('searchbox').fill('umbrella')
  await expect.poll(() => page.locator('a[href^="/utility/stories/"]').count()).toBe(1)
  await page.getByRole('link', { name: /The Yellow Umbrella/ }).click()
  await page.getByText('Lan takes the same bus').waitFor()
  for (const speed of ['1x', '1.25x']) await page.getByRole('button', { name: speed }).click()
  await page.getByRole('button', { name: 'Phát', exact: true }).click()
  await expect.poll(() => playbackRates(page)).toEqual([1.5])
  await page.getByRole('button', { name: 'Switch to Vietnamese' }).click()
  await page.getByText('Sáng nào Lan cũng đi làm').waitFor()
  expect(await playbackRates(page)).toEqual([1.5])
  await expectAccessible(page)

  const player = await page.$('audio')
  await page.getByRole('link', { name: 'Quay lại danh sách truyện' }).click()
  await expectAddress(page, '/utility/stories')
  expect(await player!.evaluate((audio) => audio.paused)).toBe(true)

  // The library's back button opens the utilities, not the story and not the page that was open before.
  await page.goto('/minigames')
  await page.goto('/utility/stories') // loads a new document, so the client knows no previous page
  await page.getByRole('link', { name: /The Yellow Umbrella/ }).click()
  await page.getByText('Level A2').waitFor()
  await page.getByRole('link', { name: 'Quay lại danh sách truyện' }).click()
  await page.getByRole('main').getByRole('button', { name: 'Quay lại' }).click()
  await expectAddress(page, '/utility')
})

test('lets visitors use the pronunciation pages and the idiom dictionary', async () => {
  const page = await openPage('/utility', phone)
  await page.getByRole('link', { name: /IPA/ }).click()
  const [recording] = await Promise.all([
    page.waitForResponse('**/api/audio?path=*'),
    page.getByRole('button', { name: '/æ/ cat' }).click(),
  ])
  expect(recording.ok()).toBe(true)
  await page.getByRole('dialog').waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  for (const tab of ['So sánh', 'Quy tắc']) {
    await page.getByRole('tab', { name: tab }).click()
    await expectAccessible(page)
  }

  await page.getByRole('main').getByRole('link', { name: 'Quay lại' }).click()
  await page.getByRole('link', { name: /Từ điển thành ngữ/i }).click()
  await page.getByRole('button', { name: 'Xem chi tiết → a piece of cake' }).click()
  const picture = page.getByRole('dialog').locator('img')
  await expect
    .poll(() => picture.evaluate((image) => (image as HTMLImageElement).naturalWidth))
    .toBeGreaterThan(0)
  await expectAccessible(page)

  await page.goto('/utility/pronunciation-trainer')
  await page.getByRole('button', { name: /The weather is beautiful/ }).click()
  await page.getByRole('button', { name: 'Bắt đầu ghi âm' }).click()
  await page.getByText(/0:0[1-9]/).waitFor()
  await page.getByRole('button', { name: 'Dừng ghi âm' }).click()
  await page.getByRole('button', { name: 'Nghe lại' }).click()
  // The recording is so short that it may have ended already.
  const playback = () =>
    page.locator('audio').evaluate(({ played, playbackRate }: HTMLAudioElement) => ({
      hasStarted: played.length > 0,
      playbackRate,
    }))
  await expect.poll(playback).toEqual({ hasStarted: true, playbackRate: 1 })
  await page.getByRole('button', { name: 'Phân tích' }).click()
  await page.locator(':focus', { hasText: 'Kết quả phân tích' }).waitFor()
  await expectAccessible(page)
})
