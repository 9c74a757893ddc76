import { expect, test } from 'vitest'
import {
  postToApi,
  expectAddress,
  newEnrolledLearner,
  expectAccessible,
  newLearner,
  openPage,
  phone,
} from './browser'

test('shows a new follower on the pages of both learners', async () => {
  const [follower, followed] = [await newLearner(), await newEnrolledLearner()]
  const done = { user_id: followed.id, lesson_id: 1, study_time: 9, completed: 1 }
  await postToApi('/lessons-progress', done, followed.token)
  const page = await openPage(`/social/profile/${followed.id}`, { ...phone, as: follower })
  await page.getByRole('button', { name: 'Theo dõi' }).click()
  await page.getByRole('button', { name: 'Đang theo dõi' }).waitFor()
  await expectAccessible(page)
  await page.goto('/social')
  await page.getByRole('link', { name: 'Đang theo dõi: 1' }).waitFor()
  await page.getByText('đã đăng ký khóa học').waitFor()
  await page.getByRole('button', { name: 'Tuần' }).waitFor()
  await expectAccessible(page)
  const lesson = page.getByText('đã hoàn thành bài học').getByRole('link').nth(1)
  const course = page.getByText('đã đăng ký khóa học').getByRole('link').last()
  for (const link of [lesson, course]) {
    await link.click()
    await expectAddress(page, '/courses#everyday-conversations')
    await page.goBack()
  }

  const followedPage = await openPage('/social/followers', { as: followed })
  await followedPage.getByRole('heading', { name: 'Người theo dõi (1)' }).waitFor()
  await followedPage.getByText('Theo dõi bạn').waitFor()
  await followedPage.getByRole('main').getByRole('button', { name: 'Theo dõi' }).first().click()
  await followedPage.getByRole('link', { name: 'Bạn bè: 1' }).waitFor()
  await page.reload()
  await page.getByRole('link', { name: 'Bạn bè: 1' }).click()
  await page.getByRole('heading', { name: 'Bạn bè (1)' }).waitFor()
  await expectAccessible(page)

  // The friend has no activity yet, but the first suggested learner has.
  await followedPage.goto('/social')
  await followedPage.getByText('Chưa có hoạt động nào').waitFor()
  await followedPage.getByRole('button', { name: 'Theo dõi', exact: true }).first().click()
  await followedPage.getByText('đã hoàn thành bài học').first().waitFor()
})

test('lets a learner check in, plan activities, tick one off and see the statistics', async () => {
  const learner = await newEnrolledLearner()
  const page = await openPage('/gamification/checkin', { ...phone, as: learner })
  const bar = page.getByRole('banner')
  await bar.getByText('Lv.1').waitFor()
  for (let lesson_id = 1; lesson_id <= 8; lesson_id += 1) {
    const done = { user_id: learner.id, lesson_id, study_time: 60, completed: 1 }
    await postToApi('/lessons-progress', done, learner.token)
  }
  await page.getByRole('button', { name: 'Điểm danh ngay' }).press('Enter')
  await bar.getByText('Lv.3').waitFor()
  await page.getByText('Hẹn gặp lại bạn vào ngày mai').waitFor()
  const figures = () => page.locator('dl').getByText(/^\d+$/).allTextContents()
  await expect.poll(figures).toEqual(['1', '1', '1'])
  await expectAccessible(page)
  await page.reload()
  await page.getByText('Mốc tiếp theo: 3 ngày').waitFor()
  expect(await page.getByRole('button', { name: 'Điểm danh ngay' }).count()).toBe(0)

  await page.getByRole('button', { name: 'Checklist' }).last().press('Enter')
  await page.getByRole('button', { name: 'Lập kế hoạch' }).press('Enter')
  await page.getByRole('slider').press('ArrowRight')
  await page.getByText('31 ngày').waitFor()
  await expectAccessible(page)
  await page.getByRole('button', { name: 'Lập Kế Hoạch', exact: true }).press('Enter')
  await bar.getByText('6', { exact: true }).waitFor()
  await page.getByRole('checkbox').first().press('Space')
  await bar.getByText('5', { exact: true }).waitFor()
  await expectAccessible(page)

  await page.goto('/stats')
  await page.getByRole('img', { name: /^Lịch sử thời gian học tập/ }).waitFor()
  await expect.poll(() => page.getByRole('img', { name: /theo cấp độ/ }).count()).toBe(2)
  await expectAccessible(page)

  for (const address of ['/gamification/leaderboard', '/notifications']) {
    await page.goto(address)
    await page.getByRole('main').getByRole('button', { pressed: true }).waitFor()
    await expectAccessible(page)
  }
  await page.goto('/gamification/leaderboard')
  await page.getByRole('heading', { name: 'Cấp độ 3' }).waitFor()
  await page.getByText('5 / 100 XP').waitFor()
  await page.getByText('5%').waitFor()
})
