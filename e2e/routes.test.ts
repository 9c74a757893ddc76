import { expect, test } from 'vitest'
import { createDeferred } from '../src/testing/deferred'
import {
  newEnrolledLearner,
  expectAccessible,
  expectAddress,
  newLearner,
  openPage,
  origin,
  pauseClock,
  phone,
  signInAdministrator,
  signIn,
  waitForFont,
  waitForRender,
} from './browser'

test('opens the courses when a learner signs in after requesting an admin page', async () => {
  const { email } = await newLearner()
  const page = await openPage('/admin/users')
  await expectAddress(page, '/login')
  await signIn(page, { email })
  await expectAddress(page, '/')
})

test('keeps the error pages accessible', async () => {
  const page = await openPage('/401')
  for (const address of ['/401', '/500', '/nowhere']) {
    await page.goto(address)
    await page.getByRole('heading').first().waitFor()
    await expectAccessible(page)
  }
})

test('scrolls to the top when a page opens', async () => {
  const page = await openPage('/review', {
    viewport: { width: 390, height: 500 }, // both pages are higher
    as: await newLearner(),
  })
  const links = page.getByRole('navigation')
  const scrollPosition = () => page.evaluate(() => window.scrollY)
  // Open the pages again: a page that loads for the first time would be at the top anyway.
  for (const name of ['Khóa Học', 'Ôn Tập', 'Khóa Học']) {
    await links.getByRole('link', { name }).click()
    await page.getByRole('heading').first().waitFor()
    await expect.poll(scrollPosition).toBe(0)
    await page.evaluate(() => window.scrollTo(0, 100))
    await expect.poll(scrollPosition).toBe(100)
  }
})

test('returns to the scroll position after "Back", a link back and saving, although the list is still loading', async () => {
  const page = await openPage('/admin/exams/1/questions', {
    viewport: { width: 1280, height: 500 },
    as: await signInAdministrator(),
  })
  const scrollPosition = () => page.evaluate(() => Math.round(window.scrollY))
  const editLink = page.getByRole('link', { name: 'Soạn câu hỏi và đáp án' }).nth(3)
  await page.clock.install()
  await page.route('**/questions', async (route) => {
    await page.clock.fastForward(20_000) // the list takes 20 seconds, as on a slow network
    await route.continue()
  })
  await editLink.scrollIntoViewIfNeeded()
  const before = await scrollPosition()
  expect(before).toBeGreaterThan(100)
  await editLink.click()
  await page.getByRole('heading', { name: 'Edit Question' }).waitFor()
  await page.goBack()
  await expect.poll(scrollPosition).toBe(before)
  await editLink.click()
  await page.getByRole('button', { name: 'Update Question' }).click()
  await expectAddress(page, '/admin/exams/1/questions')
  await expect.poll(scrollPosition).toBe(before)
  await editLink.click()
  await page.getByRole('link', { name: 'Back to Questions' }).click()
  await expect.poll(scrollPosition).toBe(before)
})

test('returns to the scroll position after a reload, but opens other pages at their top', async () => {
  const page = await openPage('/utility/stories/1', {
    viewport: { width: 390, height: 300 },
    as: await newLearner(),
  })
  const scrollPosition = () => page.evaluate(() => Math.round(window.scrollY))
  /** Loads the page in a new document, as after a phone has closed it. The font arrives after `actWithoutFont` has ended. */
  async function reload(actWithoutFont?: () => Promise<unknown>) {
    const fontReleased = createDeferred()
    await page.route('**/*.woff2', (route) => fontReleased.promise.then(() => route.continue()))
    await page.reload({ waitUntil: 'commit' })
    await expect.poll(scrollPosition).toBe(800)
    await actWithoutFont?.()
    fontReleased.resolve()
    await waitForFont(page)
    await waitForRender(page)
  }
  await page.addInitScript(() => (history.scrollRestoration = 'manual')) // the browser restores no position then
  await waitForFont(page)
  await expect.poll(() => page.evaluate(() => document.body.scrollHeight)).toBeGreaterThan(1100)
  await page.evaluate(() => window.scrollTo(0, 800))
  await expect.poll(scrollPosition).toBe(800)
  await reload()
  expect(await scrollPosition()).toBe(800)
  await reload(() => page.evaluate(() => window.scrollTo(0, 0)))
  expect(await scrollPosition()).toBe(0)

  await page.goto('/review')
  await page.getByRole('heading').first().waitFor()
  await page.waitForLoadState('networkidle')
  expect(await scrollPosition()).toBe(0)
})

test('loads less than 125 kB of code and texts for the first page', async () => {
  const page = await openPage('/manifest.json')
  // After two seconds, the client would load the code of other pages.
  await page.clock.install()
  await pauseClock(page)
  await page.goto('/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
  await page.clock.runFor(1000) // the web font loads when the browser is idle
  await waitForFont(page)
  // With the installed clock, `performance.getEntries` returns nothing.
  const files = await page.evaluate(
    () =>
      new Promise<PerformanceResourceTiming[]>((resolve) =>
        new PerformanceObserver((list) =>
          resolve(list.getEntries() as PerformanceResourceTiming[]),
        ).observe({ type: 'resource', buffered: true }),
      ),
  )
  const needed = files.filter(({ name }) => /\.js(on)?$/.test(name))
  const size = needed.reduce((sum, { transferSize }) => sum + transferSize, 0)
  expect(size).toBeGreaterThan(50_000)
  expect(size).toBeLessThan(125_000)
  expect(files.filter(({ name }) => /latin-ext/.test(name))).toEqual([])
})

test('uses the requests that the host page sent before the client started, instead of repeating them', async () => {
  const page = await openPage('/manifest.json', { as: await newLearner() })
  const requests: string[] = []
  page.on('request', (request) => requests.push(request.url().replace(/^.*\/api|-\w+\.json$/g, '')))
  await page.goto('/courses')
  await page.getByRole('heading', { level: 3 }).first().waitFor()
  expect(requests.filter((path) => /^\/(user|courses\?.*)$|-start$/.test(path))).toEqual([
    `${origin}/assets/vi-start`,
    '/user',
    '/courses?search=&favorites_only=false&page=1',
  ])
})

test('retries loading the texts until they arrive', async () => {
  const page = await openPage('/manifest.json')
  await page.route(/\/assets\/vi-/, (route) => route.abort(), { times: 5 })
  await page.goto('/login')
  await page.getByRole('heading', { name: 'Đăng nhập' }).waitFor()
})

test('lets the learner leave a lesson whose code can’t be loaded, and opens the lesson later', async () => {
  const page = await openPage('/courses', { ...phone, as: await newEnrolledLearner() })
  const catalogue = page.getByRole('heading', { name: 'Khám phá khóa học' })
  await catalogue.waitFor() // without a network, the courses couldn't be loaded later
  await page.getByRole('link', { name: 'Bài Học' }).click()
  await page.getByRole('button', { name: /Chào hỏi/ }).click()
  const lesson = page.getByRole('button', { name: /^Chào hỏi: Nghe và viết/ })
  await page.context().setOffline(true)
  await lesson.click()
  await page.getByRole('link', { name: 'Về trang khóa học' }).click()
  await catalogue.waitFor()

  await page.context().setOffline(false)
  await page.getByRole('link', { name: 'Bài Học' }).click()
  await lesson.click()
  await page.getByRole('button', { name: 'Kiểm tra' }).waitFor()
})
