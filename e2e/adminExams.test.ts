/*
 * Writes an exam with seven questions of different types on a phone-sized screen, lets a learner
 * answer them all, and reads the result in the administrator's statistics. Questions are created
 * in a dialog; some types continue on a page of their own, others get their options inside the
 * list. The questions' places and texts are used again when the learner answers, so both halves of
 * the test must change together. Finally it creates one more question on the separate page and
 * checks the page of the options.
 */
import { expect, test } from 'vitest'
import type { Page } from 'playwright-core'
import {
  addressOf,
  signInAdministrator,
  newEnrolledLearner,
  expectAccessible,
  expectAddress,
  openPage,
  origin,
  phone,
  waitUntilOneSecondRecorded,
} from './browser'

/**
 * Without `first()`, a name shared by several buttons makes the click fail. The steps below
 * therefore keep only one panel with such buttons open.
 */
const press = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).click()
/**
 * Both paths are relative to the directory in which the tests are started.
 */
const picture = 'server/media/images/topic-1.webp'
const sound = 'e2e/speech.wav'

/** The values for the fields on a question's page and for its options, by the labels of the fields. */
type PageFields = [fields: Record<string, string>, options?: Record<string, string | boolean>[]]

async function writeOnPage(page: Page, ...[fields, options = []]: PageFields) {
  for (const [label, text] of Object.entries(fields)) await page.getByLabel(label).fill(text)
  // The cards are numbered from 1 in the order of adding, so the page must not have any options
  // before.
  for (const [i, option] of options.entries()) {
    await press(page, 'Add Option')
    const card = page.getByRole('group', { name: `Option ${i + 1}` })
    for (const [label, value] of Object.entries(option)) {
      const field = card.getByLabel(label, { exact: true })
      // The value and the label decide how a field is filled: `true` ticks it, "Content" takes
      // text, and anything else is chosen from a list.
      if (value === true) await field.check()
      else if (label === 'Content') await field.fill(String(value))
      else await field.selectOption(String(value))
    }
  }
}

test('lets an administrator write an exam with every type of question, and a learner pass the exam', async () => {
  const admin = await signInAdministrator()
  const page = await openPage('/admin/exams', { as: admin, ...phone })
  await page.getByRole('row').nth(1).waitFor()
  await expectAccessible(page)
  await press(page, 'Gen AI')
  await expectAccessible(page)
  await press(page, 'Hủy')
  await page.getByRole('link', { name: 'Tạo mới' }).click()
  const title = `Exam ${Date.now()}`
  await page.getByLabel('Tiêu đề *').first().fill(title)
  await press(page, 'Tạo bài kiểm tra')
  // The form was sent without a level, so it must move the focus to this field. The locator
  // matches only while the field has the focus.
  await page.getByLabel('Cấp độ *').and(page.locator(':focus')).waitFor()
  await page.getByLabel('Cấp độ *').selectOption('1')
  await expectAccessible(page)
  await press(page, 'Tạo bài kiểm tra')
  await page.getByRole('row', { name: title }).getByTitle('Xem chi tiết câu hỏi').click()
  await page.getByText('Chưa có câu hỏi nào').waitFor()
  const questions = addressOf(page)
  // Splitting "/admin/exams/12/questions" gives an empty string, "admin", "exams", "12" and
  // "questions", so the id has the index 3.
  const examId = questions.split('/')[3]!

  // Places count from 1, as a reader counts the questions, whereas `nth` counts from 0.
  const card = (place: number) =>
    page
      .getByRole('main')
      .locator('ol > li')
      .nth(place - 1)
  const dialog = page.getByRole('dialog')
  const add = async (type: string, content: string, files: string[] = []) => {
    await page.getByRole('button', { name: 'Thêm câu hỏi', exact: true }).first().click()
    await dialog.getByLabel('Loại câu hỏi *').selectOption(type)
    await dialog.getByLabel('Nội dung câu hỏi *').fill(content)
    // The files go to the dialog's file fields by position: in [picture, sound], the picture takes
    // the first and the sound the second.
    for (const [i, file] of files.entries()) {
      await dialog.locator('input[type=file]').nth(i).setInputFiles(file)
    }
    await press(page, 'Tạo câu hỏi')
  }
  /** Adds a question and fills in the rest on the question's own page. */
  const addOnPage = async (type: string, content: string, ...more: PageFields) => {
    await add(type, content)
    await writeOnPage(page, ...more)
    await expectAccessible(page)
    await press(page, 'Update Question')
    await expectAddress(page, questions)
  }
  const manage = (place: number) => card(place).getByTitle('Quản lý lựa chọn')
  const addChoices = async (place: number, file?: 'Image' | 'Audio') => {
    await manage(place).click()
    // Gives two text options, or three if a file is wanted. Only "right" is marked as the correct
    // answer, and the learner later picks the option by this text.
    for (const [i, text] of ['right', 'wrong', ...(file ? ['file'] : [])].entries()) {
      await press(page, 'Thêm')
      await card(place).getByPlaceholder('Nội dung lựa chọn').fill(text)
      if (text === 'right') await card(place).getByLabel('Đáp án đúng').check()
      if (file && text === 'file') {
        await card(place).getByLabel('Loại nội dung').selectOption(file)
        const sent = file === 'Image' ? picture : sound
        await card(place).locator('input[type=file]').setInputFiles(sent)
        await expectAccessible(page)
      }
      await press(page, 'Lưu')
      // The counter shows that the option is saved before the next one is added: it reads "Lựa
      // chọn (2)" after "wrong".
      await card(place)
        .getByText(`Lựa chọn (${i + 1})`)
        .waitFor()
    }
    // The same button closes the panel again. Otherwise the next question's panel would bring a
    // second "Thêm" button and `press` would fail.
    await manage(place).click()
  }

  // Positions start at 0: in "Good morning everyone", position 1 is "morning", which the learner
  // fills in.
  await addOnPage('Điền vào chỗ trống', 'Good morning everyone', { 'Blank Position': '1' })
  // The page of the options opens next, because this type of question needs the words as options.
  await add('Sắp xếp câu', 'Tôi ở đây')
  await writeOnPage(page, { 'Original Sentence': 'I am here' })
  await press(page, 'Update Question')
  await page.getByText('Manage Question Options').waitFor()
  await page.getByRole('link', { name: 'Back to Questions' }).click()
  await add('Lựa chọn âm thanh', 'cat', [picture, sound])
  await addChoices(3)
  await add('Nghĩa của từ', 'cat')
  await addChoices(4, 'Image')
  // The definitions come first, because each word chooses its match among those that already
  // exist. They are in a different order from the words.
  await addOnPage('Ghép từ với định nghĩa', 'Pairs', {}, [
    { 'Content Type': 'definition', Content: 'mèo' },
    { 'Content Type': 'definition', Content: 'chó' },
    { 'Content Type': 'word', Content: 'dog', 'Matches with Definition ID': 'chó' },
    { 'Content Type': 'word', Content: 'cat', 'Matches with Definition ID': 'mèo' },
  ])
  await add('Lựa chọn phát âm', 'cat')
  await addChoices(6, 'Audio')
  await add('Đọc to', 'I come from Hanoi.')
  await card(7).waitFor()

  // Add the words of the sentence with the keyboard only.
  await manage(2).focus()
  await page.keyboard.press('Enter')
  await card(2).getByRole('button', { name: 'Thêm', exact: true }).focus()
  for (const [i, word] of ['here', 'I', 'am'].entries()) {
    await page.keyboard.press('Enter')
    await page.keyboard.type(word)
    await page.keyboard.press('Enter')
    await card(2)
      .getByText(`Lựa chọn (${i + 1})`)
      .waitFor()
    // After saving, the focus must return to the button for adding, as the next Enter goes to
    // whatever has the focus. Saving takes a moment, hence the polling.
    await expect
      .poll(() => page.evaluate(() => document.activeElement!.textContent.trim()))
      .toBe('Thêm')
  }
  await card(3).getByTitle('Mở rộng').click()
  await card(3).getByAltText('Question').waitFor()
  await expectAccessible(page)

  const learner = await newEnrolledLearner()
  const result = { hypothesis: 'I come from Hanoi.', score: 90 }
  // Hands the server a speech result under the learner's token before the exam starts. Its text is
  // exactly the sentence of question 7.
  await fetch(`${origin}/local/scores`, {
    method: 'POST',
    headers: { Authorization: `Bearer ${learner.token}` },
    body: JSON.stringify({ result }),
  })
  const exam = await openPage(`/exams/${examId}`, { ...phone, as: learner })
  await press(exam, '🚀 Bắt đầu làm bài')
  await exam.getByPlaceholder('________').fill('morning')
  await press(exam, 'Gửi câu trả lời')
  // The words in the right order, followed by the button that checks the answer.
  for (const word of ['I', 'am', 'here', 'Kiểm tra']) await press(exam, word)
  // Several questions have an option called "right", so the test waits for the next question's
  // instruction before it clicks.
  await exam.getByText('Nghe âm thanh và chọn đáp án đúng').waitFor()
  await exam.getByText('right').click()
  await press(exam, 'Gửi câu trả lời')
  await exam.getByText('Chọn nghĩa đúng của từ').waitFor()
  const image = exam.getByAltText('Lựa chọn 3')
  // The width stays 0 until the picture has loaded, and also if loading fails, so this proves that
  // the uploaded file is delivered.
  await expect
    .poll(() => image.evaluate((shown: HTMLImageElement) => shown.naturalWidth))
    .toBeGreaterThan(0)
  await exam.getByText('right').click()
  await press(exam, 'Gửi câu trả lời')
  // Each word is followed by its definition, and the last button confirms the pairs.
  for (const name of ['cat', 'mèo', 'dog', 'chó', 'Xác nhận']) await press(exam, name)
  await press(exam, 'Nghe lựa chọn 3')
  await exam.getByText('right').click()
  await press(exam, 'Gửi câu trả lời')
  await press(exam, 'Bắt đầu ghi âm')
  // Stopping earlier could leave a recording that is too short.
  await waitUntilOneSecondRecorded(exam)
  await press(exam, 'Dừng ghi âm')
  await press(exam, 'Gửi bản ghi âm')
  await press(exam, 'Nộp bài')
  await exam.getByText('7/7').first().waitFor()

  await page.goto(`/admin/exams/${examId}/analytics`)
  // The administrator's page has to show the same result that the learner has just seen.
  await page.getByRole('cell', { name: '7/7 (100%)' }).waitFor()
  await expectAccessible(page)

  await page.goto(`${questions}/create`)
  await page.getByLabel('Question Type').selectOption('word_meaning')
  await writeOnPage(page, { 'Question Content': 'dog' }, [
    { Content: 'chó', 'Correct answer': true },
    { Content: 'mèo' },
  ])
  await press(page, 'Create Question')
  await expectAddress(page, questions)
  // The question from the separate page follows the seven earlier ones, so it has place 8.
  await manage(8).click()
  await card(8).getByRole('link', { name: 'Nâng cao' }).click()
  await page.getByText('Manage Question Options').waitFor()
  await page.goto('/admin/exams/1/questions/5/options')
  await page.getByRole('button', { name: 'Xem Metadata' }).first().click()
  await expectAccessible(page)
  await press(page, 'Thêm lựa chọn')
  await press(page, 'Tùy chọn nâng cao (Metadata)')
  await expectAccessible(page)
})
