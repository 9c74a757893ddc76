/*
 * Checks that what an administrator sets up reaches the learner. One test creates a course with a
 * password, enrols a learner and then finds the course as that learner; the other builds a
 * speaking task, reorders its steps and opens it as a learner. Each test opens a second page with
 * the learner's account for this last part. On the way, the pages and dialogs are checked for
 * accessibility.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { signInAdministrator, expectAccessible, newLearner, openPage } from './browser'

/**
 * There is no `first()` here, so a click fails if several buttons have this name. Callers choose
 * one themselves where that is expected.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const row = (page: Page, text: string) => page.getByRole('row').filter({ hasText: text })
const close = (page: Page) => button(page, 'Đóng').first().click()

test('creates a protected course and enrols a learner by email address', async () => {
  const learner = await newLearner()
  const page = await openPage('/admin/courses', { as: await signInAdministrator() })
  await button(page, 'Tạo mới').click()
  // The same label occurs twice: the first field takes the English name and the last one the
  // Vietnamese.
  await page.getByLabel('Tên khóa học *').first().fill('Bread and butter')
  await page.getByLabel('Tên khóa học *').last().fill('Bánh mì và bơ')
  await page.getByLabel('Mật khẩu', { exact: true }).fill('secret123')
  await expectAccessible(page)
  await button(page, 'Thêm mới').click()

  const course = row(page, 'Bread and butter')
  await course.getByText('Có mật khẩu').waitFor()
  await expectAccessible(page)
  for (const name of ['Nhập JSON', 'Gen AI']) {
    await button(page, name).click()
    await expectAccessible(page)
    await close(page)
  }
  await course.getByRole('button', { name: 'Quản lý học viên' }).click()
  await page.getByRole('tab', { name: 'Thêm học viên' }).click()
  await page.getByLabel('Theo Email').check()
  await page.getByLabel('Email học viên').fill(learner.email.slice(0, -4))
  await page.getByRole('button', { name: learner.email }).click()
  // Must equal the password given when the course was created.
  await page.getByLabel('Mật khẩu khóa học').fill('secret123')
  await expectAccessible(page)
  await button(page, 'Thêm học viên').click()
  await page.getByText('Đã thêm học viên thành công').waitFor()
  await page.getByRole('tab', { name: /^Danh sách/ }).click()
  await row(page, learner.email).waitFor()
  await expectAccessible(page)
  await close(page)

  await page.getByRole('link', { name: 'Bảo mật' }).click()
  await row(page, 'Bread and butter').waitFor()
  await expectAccessible(page)
  await page.getByRole('tab', { name: 'Cài đặt bảo mật' }).click()
  await expectAccessible(page)

  const learning = await openPage('/', { as: learner })
  // Typed without diacritics and in lower case, the search still has to find "Bánh mì và bơ".
  await learning.getByPlaceholder(/^Tìm/).fill('banh mi va bo')
  const card = learning.getByRole('article')
  await card.getByText('Bánh mì và bơ').waitFor()
  await expectAccessible(learning)
})

test('plays the steps of a speaking task in the order that an administrator set', async () => {
  const page = await openPage('/admin/tasks', { as: await signInAdministrator() })
  await button(page, 'Gen AI').click()
  await button(page, 'Chọn tất cả').waitFor()
  await expectAccessible(page)
  await close(page)
  await button(page, 'Tạo mới').click()
  await page.getByLabel('Tên *').fill('In the kitchen')
  await expectAccessible(page)
  await button(page, 'Thêm Nhiệm vụ').click()
  await row(page, 'In the kitchen').getByRole('link', { name: 'Tác vụ' }).click()

  // The steps are created in the wrong order on purpose, so that only the reordering can bring
  // "First, wash" to the front.
  for (const title of ['Second, cut', 'First, wash']) {
    await button(page, 'Tạo mới').click()
    await page.getByLabel('Loại tác vụ').selectOption('guide')
    await page.getByLabel('Tiêu đề').fill(title)
    await page.getByLabel('Tên *').fill(title)
    await expectAccessible(page)
    await button(page, 'Thêm mới').click()
    await row(page, title).waitFor()
  }
  await expectAccessible(page)
  await button(page, 'Sắp xếp thứ tự').click()
  await expectAccessible(page)
  // Moves the first step down by one: [cut, wash] becomes [wash, cut]. The new order has to be
  // saved separately.
  await button(page, 'Di chuyển xuống').first().click()
  await button(page, 'Lưu thứ tự').click()
  await page.getByText('Thứ tự tác vụ đã được cập nhật thành công').waitFor()

  // Replace the sentence of a step.
  const choose = async (sentence: string) => {
    // Filling in the text opens the matching options, but only a click on one selects it.
    await page.getByLabel('Chọn đoạn hội thoại').fill(sentence)
    await page.getByRole('option', { name: sentence }).click()
  }
  await button(page, 'Tạo mới').click()
  await page.getByLabel('Loại tác vụ').selectOption('speak')
  await choose('I come from Hanoi.')
  await button(page, 'Thêm mới').click()
  await row(page, 'I come from Hanoi.').getByRole('button', { name: 'Sửa' }).click()
  // The step already has a sentence, so this checks that choosing another one replaces it.
  await choose('My sister is a teacher.')
  await button(page, 'Cập nhật').click()
  await row(page, 'My sister is a teacher.').waitFor()

  // The task's id is the last part of the address, for example "12" in "/admin/tasks/12".
  const taskId = page.url().split('/').at(-1)!
  const drill = await openPage(`/tasks/${taskId}?lesson=1`, { as: await newLearner() })
  await drill.getByText('First, wash').first().waitFor()
  // The drill shows one step at a time, so the second title must not be there yet.
  expect(await drill.getByText('Second, cut').count()).toBe(0)
})
