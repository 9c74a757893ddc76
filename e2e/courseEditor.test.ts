import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import {
  signInAdministrator,
  postToApi,
  expectAccessible,
  newLearner,
  openPage,
  phone,
} from './browser'

/** Fills in the required fields of a form and submits the form. */
async function fillInAndSubmit(form: Locator, name: string) {
  await form
    .getByRole('textbox', { name: /^(Tên|Tiêu đề)/i })
    .first()
    .fill(name)
  for (const field of await form.locator('input:required, textarea:required').all()) {
    if (!(await field.inputValue())) await field.fill(name)
  }
  await form.locator('button[type=submit]').click()
}

test('adds lessons of every type to an empty course, and creates their content in the same editor', async () => {
  const admin = await signInAdministrator()
  const made = await postToApi(
    '/admin/courses',
    { name: 'Empty course', is_private: true },
    admin.token,
  )
  const course = (made as unknown as { data: { id: number } }).data
  const page = await openPage(`/admin/courses/${course.id}`, { as: admin, ...phone })
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true })
  const dialog = (name: string) => page.getByRole('dialog', { name })

  await page.getByText('Chưa có unit nào. Hãy tạo unit đầu tiên!').waitFor()
  await button('Thêm Unit').click()
  await expectAccessible(page)
  await fillInAndSubmit(dialog('Tạo Unit mới'), 'First unit')
  await button(/^First unit/).click()
  await button('Topic').click()
  await fillInAndSubmit(dialog('Tạo Topic mới'), 'First topic')
  await button(/^First topic/).click()

  const types = 'task flashcard listening writing speaking conversation exam quick'.split(' ')
  for (const type of types) {
    await button('Lesson').click()
    const lesson = dialog('Tạo Lesson mới')
    await lesson.getByLabel('Loại bài học').selectOption(type)
    if (type !== 'quick') {
      await lesson.getByRole('button', { name: 'Tạo mới' }).first().click()
      const content = page.getByRole('dialog').last()
      await content.getByRole('textbox').first().waitFor()
      if (type === 'exam') await content.getByLabel('Cấp độ').selectOption({ index: 1 })
      await fillInAndSubmit(content, `New ${type}`)
      await expect.poll(() => lesson.getByRole('combobox').nth(1).inputValue()).toBe(`New ${type}`)
    }
    if (type === 'task') await expectAccessible(page)
    await fillInAndSubmit(lesson, `My ${type}`)
    await page.getByRole('listitem', { name: `My ${type}` }).waitFor()
  }
  await button('Sắp xếp').click()
  // The page scrolls with the lesson, so that both presses hit the same button.
  await button('Chuyển My quick lên').dblclick()
  await button('Lưu thứ tự').click()
  await button('AI').first().waitFor()
  await expectAccessible(page)

  const learner = await newLearner()
  // The course is private, so other tests still find the usual number of courses.
  await postToApi(`/admin/courses/${course.id}/enroll`, { user_id: learner.id }, admin.token)
  const lessons = await openPage('/lessons', { as: learner })
  await lessons.getByRole('button', { name: /^First topic/ }).click()
  await lessons.getByText('My task').first().waitFor()
  const text = await lessons.locator('main').innerText()
  const places = [...types.slice(0, -3), 'quick', 'conversation', 'exam'].map((type) =>
    text.indexOf(`My ${type}`),
  )
  expect(places).toEqual(places.toSorted((a, b) => a - b))
  expect(places).not.toContain(-1)
})
