import { expect, test } from 'vitest'
import {
  addressOf,
  signInAdministrator,
  newEnrolledLearner,
  expectAccessible,
  openPage,
  phone,
} from './browser'

const srt = `1
00:00:00,125 --> 00:00:01,375
I am tierd.

2
00:00:01,500 --> 00:00:02,875
Good night.
`

test('creates a listening exercise from a recording and a subtitle file', async () => {
  const page = await openPage('/admin/listening-exercises', {
    as: await signInAdministrator(),
    ...phone,
  })
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)

  await page.getByRole('link', { name: 'Tạo mới' }).click()
  await page.getByLabel('Tiêu Đề *').first().fill('Evening')
  await page.getByLabel('Tiêu Đề *').last().fill('Buổi tối')
  await press('Add Audio')
  await page.getByLabel('File', { exact: true }).setInputFiles('e2e/speech.wav')
  await page.getByLabel('Default').check()
  await expectAccessible(page)
  await press('Tạo')
  await page.getByRole('heading', { name: 'Evening', level: 1 }).waitFor()
  const address = addressOf(page)
  const id = address.split('/').at(-1)!

  await press('Import SRT')
  const file = { name: 'evening.srt', mimeType: 'application/x-subrip', buffer: Buffer.from(srt) }
  await page.getByLabel('Chọn File SRT').setInputFiles(file)
  await expectAccessible(page)
  await press('Import')
  const row = page.getByRole('row').filter({ hasText: 'I am tierd.' })
  await row.getByRole('button', { name: 'Sửa' }).click()
  const editor = page.getByRole('form', { name: 'Sửa phụ đề #1' })
  await editor.getByLabel('Văn bản tiếng Anh').fill('I am tired.')
  await editor.getByLabel('Phụ Đề').last().fill('Tôi mệt.')
  await press('Thêm bản dịch')
  await editor.getByPlaceholder('Nhập bản dịch').fill('I feel tired.')
  await expectAccessible(page)

  // The pinned player doesn't cover the focused field.
  await page.getByText('Đã ghim').waitFor()
  await editor.getByLabel('Văn bản tiếng Anh').focus()
  const covered = await page.evaluate(() => {
    const { left, top } = document.activeElement!.getBoundingClientRect()
    return document.elementFromPoint(left + 9, top + 9) !== document.activeElement
  })
  expect(covered).toBe(false)
  // The player's place comes to the top when the player is unpinned.
  await page.evaluate(() =>
    // The first scroll event comes before the player's place is visible, but a slow browser may skip this event.
    window.addEventListener('click', () => window.dispatchEvent(new Event('scroll')), {
      once: true,
    }),
  )
  await press('✕ Bỏ ghim')
  const player = page.getByRole('heading', { name: 'Xem Trước Âm Thanh' })
  const isAtTop = async () => {
    const { y } = (await player.boundingBox())!
    return y > 64 && y < 120
  }
  await expect.poll(isAtTop).toBe(true)
  expect(await page.getByText('Đã ghim').count()).toBe(0)
  // The list shows the correction even if the reload fails.
  await page.route(/subtitles$/, (route) =>
    route.request().method() === 'GET' ? route.abort() : route.fallback(),
  )
  await press('Lưu')
  await editor.waitFor({ state: 'detached' })
  const corrected = page.getByRole('row').filter({ hasText: 'I am tired.' })
  await corrected.waitFor()
  await page.unroute(/subtitles$/)
  await corrected.getByLabel('Sửa').click()
  expect(await editor.getByLabel('Văn bản tiếng Anh').inputValue()).toBe('I am tired.')
  expect(await editor.getByPlaceholder('Nhập bản dịch').inputValue()).toBe('I feel tired.')
  await press('Hủy')
  const lines = await page.request.get(`/api/listening/exercises/${id}/subtitles`, {
    headers: { Authorization: `Bearer ${(await signInAdministrator()).token}` },
  })
  expect((await lines.json()).data[0]).toMatchObject({
    text_en: 'I am tired.',
    text_vi: 'Tôi mệt.',
    start_time: 0.125,
    end_time: 1.375,
  })

  await page.getByRole('tab', { name: /Từ vựng/ }).click()
  await press('Thêm nhanh')
  await page.getByLabel('Tìm từ vựng').fill('morning')
  await page.getByText('Tìm thấy 1 từ vựng').waitFor()
  await page.getByRole('combobox', { name: 'Từ vựng' }).selectOption('morning - buổi sáng')
  await expectAccessible(page)
  await press('Thêm từ vựng')
  await page.getByRole('row').filter({ hasText: 'buổi sáng' }).waitFor()

  await page.getByRole('tab', { name: /Câu Hỏi/ }).click()
  await page.getByRole('link', { name: 'Add Question' }).click()
  await page.getByLabel('Nội dung câu hỏi').fill('How does she feel?')
  await expectAccessible(page)
  await press('Tạo câu hỏi')
  const optionsLink = page.getByRole('link', { name: 'Manage Options' })
  await optionsLink.focus()
  const scrollPosition = () => page.evaluate(() => window.scrollY)
  const position = await scrollPosition()
  expect(position).toBeGreaterThan(0)
  await optionsLink.click()
  await page.getByRole('textbox', { name: 'Nội dung' }).fill('Tired')
  await page.getByLabel('Câu trả lời đúng').check()
  await press('Thêm')
  await page.getByText('Thứ tự: 1').waitFor()
  await expectAccessible(page)
  await page.getByRole('link', { name: 'Trở về bài nghe' }).click()
  await page.getByText('Tired ✓').waitFor()
  await expect.poll(scrollPosition).toBe(position)
  await expectAccessible(page)

  const learner = await newEnrolledLearner()
  for (const answer of ['I am tired', 'I feel tired']) {
    const lesson = await openPage(`/translation/${id}`, { as: learner })
    await lesson.getByText('Tôi mệt.').first().waitFor()
    await lesson.getByPlaceholder('Dịch câu này sang tiếng Anh...').fill(answer)
    await lesson.getByPlaceholder('Dịch câu này sang tiếng Anh...').press('Enter')
    await lesson.getByRole('button', { name: `✓ ${answer}` }).waitFor()
  }
  const lesson = await openPage(`/listening/${id}`, { as: learner })
  await lesson.getByRole('button', { name: 'Phụ đề tiếng Việt' }).click()
  await lesson.getByText('Tôi mệt.').waitFor()
})
