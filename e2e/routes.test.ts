import { expect, test } from 'vitest'
import {
  enrolledLearner,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  origin,
  phone,
  signIn,
} from './browser'

test('a visitor at an administration address signs in and gets the courses', async () => {
  const { email } = await newLearner()
  const page = await openPage('/admin/users')
  await expectAddress(page, '/login')
  await signIn(page, { email })
  await expectAddress(page, '/')
})

test('the pages for what went wrong can be read by everybody', async () => {
  const page = await openPage('/401')
  for (const address of ['/401', '/500', '/nowhere']) {
    await page.goto(address)
    await page.getByRole('heading').first().waitFor()
    await expectAccessible(page)
  }
})

test('a newly opened page starts at its top', async () => {
  const page = await openPage('/review', {
    viewport: { width: 390, height: 500 }, // lower than both pages
    as: await newLearner(),
  })
  const links = page.getByRole('navigation')
  const height = () => page.evaluate(() => window.scrollY)
  // Both pages are there already, so that nothing but their opening moves them.
  for (const name of ['Khóa Học', 'Ôn Tập', 'Khóa Học']) {
    await links.getByRole('link', { name }).click()
    await page.getByRole('heading').first().waitFor()
    await expect.poll(height).toBe(0)
    await page.evaluate(() => window.scrollTo(0, 100))
    await expect.poll(height).toBe(100)
  }
})

test('the first page is small enough for a slow network', async () => {
  const page = await openPage('/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
  await page.evaluate(() => document.fonts.ready)
  const files = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).map(
      ({ name, transferSize }) => ({ name, transferSize }),
    ),
  )
  const needed = files.filter(({ name }) => /\.js(on)?$/.test(name))
  const size = needed.reduce((sum, { transferSize }) => sum + transferSize, 0)
  expect(size).toBeGreaterThan(50_000)
  expect(size).toBeLessThan(125_000)
  expect(files.filter(({ name }) => /latin-ext/.test(name))).toEqual([])
})

test('what the host page asks for early is not asked for again', async () => {
  const page = await openPage('/manifest.json', { as: await newLearner() })
  const asked: string[] = []
  page.on('request', (request) => asked.push(request.url().replace(/^.*\/api|-\w+\.json$/g, '')))
  await page.goto('/courses')
  await page.getByRole('heading', { level: 3 }).first().waitFor()
  expect(asked.filter((path) => /^\/(user|courses\?.*)$|-start$/.test(path))).toEqual([
    `${origin}/assets/vi-start`,
    '/user',
    '/courses?search=&favorites_only=false&page=1',
  ])
})

test('texts that could not be loaded at first appear when they can', async () => {
  const page = await openPage('/manifest.json')
  await page.route(/\/assets\/vi-/, (route) => route.abort(), { times: 5 })
  await page.goto('/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
})

test('a lesson whose page cannot be fetched lets the learner out, and opens on the next visit', async () => {
  const page = await openPage('/courses', { ...phone, as: await enrolledLearner() })
  await page.getByRole('link', { name: 'Bài Học' }).click()
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  const lesson = page.getByRole('button', { name: /^Chào hỏi: Nghe và viết/ })
  await page.context().setOffline(true)
  await lesson.click()
  await page.getByRole('link', { name: 'Về trang khóa học' }).click()
  await page.getByRole('heading', { name: 'Khám phá khóa học' }).waitFor()

  await page.context().setOffline(false)
  await page.getByRole('link', { name: 'Bài Học' }).click()
  await lesson.click()
  await page.getByRole('button', { name: 'Kiểm tra' }).waitFor()
})
