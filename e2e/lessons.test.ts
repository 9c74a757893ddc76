import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  newEnrolledLearner,
  expectAccessible,
  expectAddress,
  keepToastOpen,
  openPage,
  phone,
  postToApi,
} from './browser'

/** Collects the requests that record the progress of lessons. */
function collectProgressRequests(page: Page) {
  const requests: { lesson: string; completed: string }[] = []
  page.on('request', (request) => {
    if (!request.url().endsWith('/api/lessons-progress')) return
    const field = (name: string) =>
      new RegExp(`name="${name}"\\s+(\\d+)`).exec(request.postData() ?? '')?.[1] ?? ''
    requests.push({ lesson: field('lesson_id'), completed: field('completed') })
  })
  return requests
}

test('completes a speaking lesson and continues with the next lesson', async () => {
  const page = await openPage('/lessons', { ...phone, as: await newEnrolledLearner() })
  const posts = collectProgressRequests(page)
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  const lesson = page.getByRole('button', { name: /Luyện nói theo câu/ })
  await lesson.waitFor()
  await expectAccessible(page)
  await lesson.click()
  await expectAddress(page, '/tasks/1?lesson=1')
  await page.locator('h1:focus, section:focus').waitFor() // the heading or the first step has the focus

  const next = page.getByRole('button', { name: 'Tiếp theo' })
  await next.click() // skip the guide
  const word = page.getByRole('button', { name: 'morning,' })
  await word.waitFor()
  expect(await word.getAttribute('class')).not.toContain('text-green')

  // The silence after the spoken sentence stops the recording, and the recognized words turn green.
  await page.getByRole('button', { name: 'Bắt đầu ghi âm' }).click()
  const green = page.locator('.text-green-700', { hasText: 'morning,' })
  await Promise.all([green.waitFor(), page.getByText('90%').waitFor()])
  // After a correct sentence, the next step opens automatically.
  await page.getByRole('button', { name: 'meet' }).waitFor()
  await page.locator('section:focus').waitFor() // the new step has the focus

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

  // The offline copy of the course shows that the lesson is completed.
  await page.goto('/lessons')
  await page.getByRole('button', { name: /Luyện nói theo câu\s*Hoàn thành/ }).waitFor()
})

test('keeps the guide, the report form and the words of a speaking lesson accessible', async () => {
  const page = await openPage('/tasks/1', { ...phone, as: await newEnrolledLearner() })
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

  // The toast about the saved word doesn't cover the next button.
  await page.getByRole('button', { name: 'Thêm vào yêu thích' }).last().click()
  const message = page.locator('[data-sonner-toast]')
  await keepToastOpen(message)
  await page.keyboard.press('Escape')
  const next = (await page.getByRole('button', { name: 'Tiếp theo' }).boundingBox())!
  const toastBottom = () => message.boundingBox().then((box) => box && box.y + box.height)
  await expect.poll(toastBottom).toBeLessThan(next.y)
})

test('corrects a wrong sentence in a writing lesson, and records the end of the lesson once', async () => {
  const page = await openPage('/writing/1?lesson=4', { as: await newEnrolledLearner() })
  const posts = collectProgressRequests(page)
  const field = page.getByPlaceholder('Nhập câu bạn nghe được...')
  await field.fill('Good evening')
  await field.press('Enter')
  await page.getByText('Good morning, my name is Anna.').waitFor()
  await expectAccessible(page)
  await field.fill('good morning my name is anna')
  await field.press('Control+Enter')
  await page.getByRole('button', { name: '2 / 6' }).click()
  await page.getByRole('dialog').getByText('Câu 1 ✓').waitFor()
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

test('continues a lesson where it was after a reload, but starts anew when the lesson is opened again', async () => {
  const page = await openPage('/tasks/1?lesson=1', { as: await newEnrolledLearner() })
  await page.getByRole('button', { name: 'Tiếp theo' }).click()
  page.on('dialog', (dialog) => void dialog.accept()) // asks whether to leave the task
  await page.reload()
  await page.getByRole('button', { name: 'Quay lại' }).waitFor()

  await page.goto('/lessons')
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  await page.getByRole('button', { name: /Nghe và viết/ }).click()
  const field = page.getByPlaceholder('Nhập câu bạn nghe được...')
  await field.fill('good morning my name is anna')
  await field.press('Enter')
  await page.getByRole('button', { name: '2 / 6' }).waitFor()
  await page.reload()
  await page.getByRole('button', { name: '2 / 6' }).click()
  await page.getByRole('dialog').getByText('Câu 1 ✓').waitFor()
  await page.keyboard.press('Escape')

  await page.goBack()
  await expectAddress(page, '/lessons')
  await page.reload()
  await page.goForward()
  await page.getByRole('button', { name: '1 / 6' }).waitFor()
  await page.getByRole('button', { name: 'Đóng' }).click()
  await expectAddress(page, '/lessons')
  await page.goBack() // skips the lesson
  await expectAddress(page, '/lessons')
})

test('opens the next sentence after a correctly spoken one', async () => {
  const page = await openPage('/speaking/1?lesson=5', { ...phone, as: await newEnrolledLearner() })
  const record = page.getByRole('button', { name: 'Bắt đầu ghi âm' })
  await record.waitFor()
  await expectAccessible(page)
  await record.click()
  await Promise.all([
    page.getByText('90%').waitFor(),
    page.getByRole('button', { name: 'Câu tiếp theo' }).waitFor(),
  ])
  await page.getByRole('status').getByText('Câu 2 / 6').waitFor()
  await page.getByText('90%').waitFor({ state: 'detached' }) // the score of the first sentence
  await page.locator(':focus[aria-label="Bắt đầu ghi âm"]').waitFor()
})

test('accepts any correct translation and shows the translation in the text', async () => {
  const page = await openPage('/translation/1', { as: await newEnrolledLearner() })
  const posts = collectProgressRequests(page)
  const field = page.getByPlaceholder('Dịch câu này sang tiếng Anh...')
  await field.fill('good morning, my name is Anna')
  await expectAccessible(page)
  await field.press('Enter')
  const solved = page.getByRole('button', { name: '✓ Good morning, my name is Anna.' })
  await solved.waitFor()
  await page.locator('[aria-current]', { hasText: 'Rất vui được gặp bạn' }).waitFor()
  await page.reload()
  await solved.waitFor()
  // A double click skips only one sentence.
  const skip = page.getByRole('button', { name: 'Bỏ qua' })
  for (let left = 5; left > 0; left -= 1) await skip.dblclick()
  await page.getByText(/Thời gian học/).waitFor()
  expect(posts).toEqual([{ lesson: '6', completed: '1' }])
})

test('shows the question, the answer field and the correction above a phone’s keyboard', async () => {
  const viewport = { width: 360, height: 640 }
  const heightAboveKeyboard = 300
  const page = await openPage('/writing/1', { ...phone, viewport, as: await newEnrolledLearner() })
  const expectVisible = async (element: Locator) => {
    const { y, height } = (await element.boundingBox())!
    expect(y).toBeGreaterThanOrEqual(0)
    expect(y + height).toBeLessThanOrEqual(heightAboveKeyboard)
  }
  const field = page.getByRole('textbox')
  await field.waitFor()
  await expectVisible(page.getByRole('button', { name: 'Phát', exact: true }))
  await expectVisible(field)

  await page.goto('/quick-learning/1')
  await page.getByRole('button', { name: /^Từ vựng/ }).click()
  await expectVisible(page.getByText('buổi sáng'))

  await page.setViewportSize({ ...viewport, height: heightAboveKeyboard })
  await page.goto('/translation/1')
  await field.fill('wrong')
  await field.press('Enter')
  await expectVisible(page.getByRole('alert'))
  await expectVisible(field)
})

test('shows the buttons of lessons and reviews on a laptop without scrolling', async () => {
  const viewport = { width: 1280, height: 585 }
  const learner = await newEnrolledLearner()
  await postToApi('/favorite-vocabularies', { vocabulary_id: 1 }, learner.token)
  const page = await openPage('/speaking/1', { viewport, as: learner })
  const expectVisible = async (name: string) => {
    const { y, height } = (await page.getByRole('button', { name, exact: true }).boundingBox())!
    expect(y).toBeGreaterThanOrEqual(0)
    expect(y + height).toBeLessThanOrEqual(viewport.height)
  }
  await expectVisible('Phát')
  await expectVisible('Tiếp ►')
  await page.goto('/review/vocabulary')
  await expectVisible('Nhớ rõ')

  const sentence = {
    start_time: 0,
    end_time: 1,
    text_en: 'Sit.',
    text_vi: 'Ngồi xuống. '.repeat(9),
  }
  const data = [1, 2, 3, 4, 5].map((id) => ({ ...sentence, id, order: id }))
  await page.route('**/exercises/1/subtitles*', (route) => route.fulfill({ json: { data } }))
  await page.goto('/translation/1')
  const field = page.getByRole('textbox')
  await expect.poll(() => field.evaluate((it) => it === document.activeElement)).toBe(true)
  await expectVisible('Bỏ qua')
  await field.fill('wrong')
  await field.press('Enter')
  await page.getByRole('alert').waitFor()
  await expectVisible('Bỏ qua')
})

test('starts a quick lesson with the keyboard', async () => {
  const page = await openPage('/lessons', { as: await newEnrolledLearner() })
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  await page.locator('a[href^="/quick-learning/"]').press('Enter')
  await page.getByRole('dialog').waitFor()
  await expect.poll(() => page.title()).toMatch(/^Greetings/) // the client checks the focus now
  await page.keyboard.press('Enter')
  await page.getByText('buổi sáng').waitFor()
})

test('keeps the buttons of a translation in place when the next hint is longer', async () => {
  const page = await openPage('/manifest.json', { ...phone, as: await newEnrolledLearner() })
  const hints = ['Chào hỏi.', 'Dùng câu này khi gặp ai đó vào buổi sáng. '.repeat(3).trim()]
  const sentence = {
    id: 1,
    order: 0,
    start_time: 0,
    end_time: 1,
    text_en: 'Good morning.',
    text_vi: 'Chào buổi sáng.',
    translations: hints.map((hint) => ({ en: 'Good morning.', hint })),
  }
  await page.route('**/exercises/1/subtitles*', (route) =>
    route.fulfill({ json: { data: [sentence] } }),
  )
  await page.goto('/translation/1')
  await page.getByText(hints[0]!).waitFor()
  const button = page.getByRole('button', { name: 'Gợi ý' })
  const place = await button.boundingBox()
  await button.click()
  await page.getByText(hints[1]!).waitFor()
  expect(await button.boundingBox()).toEqual(place)
})

test('marks the current line of a recording, and asks before leaving an unfinished lesson', async () => {
  const page = await openPage('/lessons', { ...phone, as: await newEnrolledLearner() })
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  await page.getByRole('button', { name: /Nghe hội thoại/ }).click()
  await page.getByRole('button', { name: 'I come from Hanoi.' }).click()
  await page.locator('[aria-current]', { hasText: 'I come from Hanoi.' }).waitFor()
  // Pause the recording, because the lesson ends when the recording ends.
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
  await page.goBack() // skips the completed lesson
  await expectAddress(page, '/lessons')
})

test('keeps the current line of a long recording in place when the translations appear', async () => {
  const page = await openPage('/manifest.json', { ...phone, as: await newEnrolledLearner() })
  const data = Array.from({ length: 40 }, (_, index) => ({
    id: index + 1,
    order: index,
    start_time: index / 10 + 0.01,
    end_time: (index + 1) / 10,
    text_en: `Line ${index + 1}`,
    text_vi: `Dòng ${index + 1}`,
  }))
  await page.route('**/exercises/1/subtitles*', (route) => route.fulfill({ json: { data } }))
  await page.goto('/listening/1')
  // Safari doesn't keep the text in place by itself.
  await page.addStyleTag({ content: 'html { overflow-anchor: none }' })
  // Before the first line, the page stays at its top.
  await page.getByRole('button', { name: 'Phụ đề tiếng Việt' }).click()
  await page.getByText('Dòng 1', { exact: true }).waitFor()
  expect(await page.evaluate(() => window.scrollY)).toBe(0)
  await page.getByRole('button', { name: 'Phụ đề tiếng Anh' }).click()

  // The list scrolls to the new line.
  await page.locator('audio').evaluate(
    (audio: HTMLAudioElement) =>
      new Promise((resolve) => {
        document.addEventListener('scrollend', resolve, { once: true })
        audio.currentTime = 2.95
      }),
  )
  const line = page.locator('[aria-current]', { hasText: 'Line 30' })
  const getTop = () => line.evaluate((element) => Math.round(element.getBoundingClientRect().top))
  const top = await getTop()
  await page.getByRole('button', { name: 'Phụ đề tiếng Việt' }).click()
  await page.getByText('Dòng 30').waitFor()
  expect(await getTop()).toBe(top)
})

test('sends the result of a lesson later if the server can’t be reached', async () => {
  const page = await openPage('/manifest.json', { ...phone, as: await newEnrolledLearner() })
  await Promise.all([
    page.waitForResponse('**/assets/Toaster-*'), // the code for toasts couldn't be loaded later
    page.goto('/listening/1?lesson=3'),
  ])
  await page.route('**/api/lessons-progress', (route) => route.abort())
  await page.getByRole('button', { name: 'I come from Hanoi.' }).click()
  await page.locator('audio').evaluate((audio: HTMLAudioElement) => {
    audio.currentTime = audio.duration - 0.3
  })
  const message = page.locator('[data-sonner-toast]', { hasText: 'Bài học đã lưu trên máy' })
  await keepToastOpen(message)
  await page.getByText(/Thời gian học/).waitFor()
  await page.getByRole('button', { name: 'Trang chủ' }).click()
  const link = (await page.getByRole('link', { name: 'Khóa Học' }).boundingBox())!
  // The toast stays open on the next page and doesn't cover the bottom bar.
  const toastBottom = async () => {
    const { y, height } = (await message.boundingBox())!
    return y + height
  }
  await expect.poll(toastBottom).toBeLessThan(link.y)
  await page.unroute('**/api/lessons-progress')
  const [sent] = await Promise.all([
    page.waitForRequest('**/api/lessons-progress'),
    page.goto('/courses'),
  ])
  expect(sent.postData()).toMatch(/name="completed"\s+1/)
})

test('types digits, spaces and line breaks into an issue report instead of running shortcuts', async () => {
  const page = await openPage('/writing/1?lesson=4', { as: await newEnrolledLearner() })
  await page.getByRole('button', { name: /[Bb]áo/ }).click()
  const text = page.getByRole('dialog').getByRole('textbox')
  await text.pressSequentially('1 2')
  await text.press('Enter')
  await text.pressSequentially('ba')
  expect(await text.inputValue()).toBe('1 2\nba')
})
