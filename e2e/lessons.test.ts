import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { enrolledLearner, expectAccessible, expectAddress, openPage, phone } from './browser'

/** The lesson posts that leave the page, with the fields that matter. */
function watchProgress(page: Page) {
  const posts: { lesson: string; completed: string }[] = []
  page.on('request', (request) => {
    if (!request.url().endsWith('/api/lessons-progress')) return
    const field = (name: string) =>
      new RegExp(`name="${name}"\\s+(\\d+)`).exec(request.postData() ?? '')?.[1] ?? ''
    posts.push({ lesson: field('lesson_id'), completed: field('completed') })
  })
  return posts
}

test('from the catalogue over a spoken lesson to the next one', async () => {
  const page = await openPage('/lessons', { ...phone, as: await enrolledLearner() })
  const posts = watchProgress(page)
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  const lesson = page.getByRole('button', { name: /Luyện nói theo câu/ })
  await lesson.waitFor()
  await expectAccessible(page)
  await lesson.click()
  await expectAddress(page, '/tasks/1?lesson=1')
  await page.locator('h1:focus, section:focus').waitFor() // the lesson, or its first step

  const next = page.getByRole('button', { name: 'Tiếp theo' })
  await next.click() // past the guide
  const word = page.getByRole('button', { name: 'morning,' })
  await word.waitFor()
  expect(await word.getAttribute('class')).not.toContain('text-green')

  // The microphone hears a sentence, the silence after it ends the take, and its words turn green.
  await page.getByRole('button', { name: 'Bắt đầu ghi âm' }).click()
  const green = page.locator('.text-green-700', { hasText: 'morning,' })
  await Promise.all([green.waitFor(), page.getByText('90%').waitFor()])
  // A step that was said right moves on by itself.
  await page.getByRole('button', { name: 'meet' }).waitFor()
  await page.locator('section:focus').waitFor() // which the new step names

  await next.click()
  await next.click()
  await page.getByRole('button', { name: 'Hoàn thành' }).click()
  await page.getByText(/Thời gian học/).waitFor()
  await page.locator('h1:focus', { hasText: 'Chúc mừng!' }).waitFor()
  expect(posts).toEqual([
    { lesson: '1', completed: '0' },
    { lesson: '1', completed: '1' },
  ])
  await page.getByRole('button', { name: 'Học tiếp' }).click()
  await expectAddress(page, '/flashcard/1?lesson=2&same_lesson=false')

  // The lesson reads as done on return, from the device's own copy.
  await page.goto('/lessons')
  await page.getByRole('button', { name: /Luyện nói theo câu\s*Hoàn thành/ }).waitFor()
}, 60_000) // its sentences sound at their own pace

test('the guide, the report and the words of a spoken lesson can be used by everybody', async () => {
  const page = await openPage('/tasks/1', { ...phone, as: await enrolledLearner() })
  const report = page.getByRole('button', { name: 'Báo cáo lỗi' })
  await report.waitFor()
  await expectAccessible(page)
  await report.click()
  await page.getByRole('dialog').getByRole('textbox').waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')
  await page.getByRole('button', { name: 'Tiếp theo' }).click()
  await page.getByRole('button', { name: 'morning,' }).click()
  await page.getByRole('dialog').waitFor()
  await expectAccessible(page)

  // The message about a saved word leaves what is pressed next free.
  await page.getByRole('button', { name: 'Thêm vào yêu thích' }).last().click()
  const message = page.locator('[data-sonner-toast]')
  await message.waitFor()
  await page.keyboard.press('Escape')
  const next = (await page.getByRole('button', { name: 'Tiếp theo' }).boundingBox())!
  const end = () => message.boundingBox().then((box) => box && box.y + box.height)
  await expect.poll(end).toBeLessThan(next.y)
})

test('dictation shows a wrong sentence, moves on after a right one, and ends once', async () => {
  const page = await openPage('/writing/1?lesson=4', { as: await enrolledLearner() })
  const posts = watchProgress(page)
  const field = page.getByPlaceholder('Nhập câu bạn nghe được...')
  await field.fill('Good evening')
  await field.press('Enter')
  await page.getByText('Good morning, my name is Anna.').waitFor()
  await expectAccessible(page)
  await field.fill('good morning my name is anna')
  await field.press('Control+Enter')
  await page.getByRole('button', { name: '2 / 6' }).click()
  const third = page.getByRole('dialog').getByRole('button', { name: /Câu 3/ })
  await third.waitFor()
  await expectAccessible(page)
  await third.click()

  for (let sentence = 4; sentence <= 6; sentence += 1) {
    await field.press('Control+ArrowRight')
    await page.getByRole('button', { name: `${sentence} / 6` }).waitFor()
  }
  await field.fill('wrong')
  await field.press('Enter')
  await page.getByRole('button', { name: 'Hoàn thành' }).dblclick()
  await page.getByText(/Thời gian học/).waitFor()
  expect(posts).toEqual([{ lesson: '4', completed: '1' }])
  await page.getByRole('button', { name: 'Học lại' }).click()
  await page.getByRole('button', { name: '1 / 6' }).waitFor()
})

test('a sentence spoken whole turns green and makes way for the next', async () => {
  const page = await openPage('/speaking/1?lesson=5', { ...phone, as: await enrolledLearner() })
  const record = page.getByRole('button', { name: 'Bắt đầu ghi âm' })
  await record.waitFor()
  await expectAccessible(page)
  await record.click()
  await Promise.all([
    page.getByText('90%').waitFor(),
    page.getByRole('button', { name: 'Câu tiếp theo' }).waitFor(),
  ])
  await page.getByRole('status').getByText('Câu 2 / 6').waitFor()
  await page.locator(':focus[aria-label="Bắt đầu ghi âm"]').waitFor()
})

test('a translation takes any accepted rendering and stands in the text', async () => {
  const page = await openPage('/translation/1', { as: await enrolledLearner() })
  const posts = watchProgress(page)
  const field = page.getByPlaceholder('Dịch câu này sang tiếng Anh...')
  await field.fill('good morning, my name is Anna')
  await expectAccessible(page)
  await field.press('Enter')
  await page.getByRole('button', { name: '✓ Good morning, my name is Anna.' }).waitFor()
  // The second half of a double click skips no sentence.
  const skip = page.getByRole('button', { name: 'Bỏ qua' })
  for (let left = 6; left > 0; left -= 1) await skip.dblclick()
  await page.getByText(/Thời gian học/).waitFor()
  expect(posts).toEqual([{ lesson: '6', completed: '1' }])
})

test('listening follows the recording, and asks before one leaves in the middle', async () => {
  const page = await openPage('/lessons', { ...phone, as: await enrolledLearner() })
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  await page.getByRole('button', { name: /Nghe hội thoại/ }).click()
  await page.getByRole('button', { name: 'I come from Hanoi.' }).click()
  await page.locator('[aria-current]', { hasText: 'I come from Hanoi.' }).waitFor()
  // At its end the lesson would be over.
  const recording = page.locator('audio')
  await recording.evaluate((audio: HTMLAudioElement) => audio.pause())
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Hướng dẫn cách học' }).click()
  await page.getByRole('dialog').waitFor()
  await expectAccessible(page)
  await page.keyboard.press('Escape')

  await page.getByRole('button', { name: 'thank you', exact: true }).click()
  await page.getByRole('button', { name: 'Phát âm' }).click()
  await page.locator(':focus[aria-label="Phát âm"]').waitFor()
  await page.getByRole('button', { name: 'Thêm vào yêu thích' }).click()
  await page.getByRole('button', { name: 'Bỏ yêu thích' }).waitFor()
  await page.keyboard.press('Escape')

  await recording.evaluate((audio: HTMLAudioElement) => audio.play())
  await page.goBack()
  await page.getByText('Bạn có muốn ngưng học?').waitFor()
  expect(page.url()).toContain('/listening/1?lesson=3')
  await page.getByRole('button', { name: 'Học tiếp' }).click()

  await recording.evaluate((audio: HTMLAudioElement) => {
    audio.currentTime = audio.duration - 0.3
  })
  await page.getByText(/Thời gian học/).waitFor()
  await page.getByRole('button', { name: 'Bài tiếp theo' }).click()
  await expectAddress(page, '/writing/1?lesson=4&same_lesson=false')
  await page.goBack() // not to the finished lesson
  await expectAddress(page, '/lessons')
})

test('a lesson that ended while the server was out of reach is recorded later', async () => {
  const page = await openPage('/listening/1?lesson=3', { ...phone, as: await enrolledLearner() })
  await page.waitForResponse('**/assets/Toaster-*') // it could not come any more
  await page.route('**/api/lessons-progress', (route) => route.abort())
  await page.getByRole('button', { name: 'I come from Hanoi.' }).click()
  await page.locator('audio').evaluate((audio: HTMLAudioElement) => {
    audio.currentTime = audio.duration - 0.3
  })
  await page.getByText(/Thời gian học/).waitFor()
  const message = page.locator('[data-sonner-toast]', { hasText: 'Bài học đã lưu trên máy' })
  await message.waitFor()
  await page.getByRole('button', { name: 'Trang chủ' }).click()
  const link = (await page.getByRole('link', { name: 'Khóa Học' }).boundingBox())!
  // The message comes along, and leaves the bar free.
  const endOfMessage = async () => {
    const { y, height } = (await message.boundingBox())!
    return y + height
  }
  await expect.poll(endOfMessage).toBeLessThan(link.y)
  await page.unroute('**/api/lessons-progress')
  const [sent] = await Promise.all([
    page.waitForRequest('**/api/lessons-progress'),
    page.goto('/courses'),
  ])
  expect(sent.postData()).toMatch(/name="completed"\s+1/)
})

test('a report of a problem takes "1 2" and line breaks', async () => {
  const page = await openPage('/writing/1?lesson=4', { as: await enrolledLearner() })
  await page.getByRole('button', { name: /[Bb]áo/ }).click()
  const text = page.getByRole('dialog').getByRole('textbox')
  await text.pressSequentially('1 2')
  await text.press('Enter')
  await text.pressSequentially('ba')
  expect(await text.inputValue()).toBe('1 2\nba')
})
