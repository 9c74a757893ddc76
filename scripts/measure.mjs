// Measures how long a large course takes to open, expand and scroll in Chromium, on a processor
// that is slowed down six times. The course has 40 units, 400 topics and 4,000 lessons. Run it
// with `npm run measure`.
import { spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { findChromium, installChromium, installPackages } from './install.mjs'

const port = 3199
const origin = `http://localhost:${port}`
const dist = mkdtempSync(join(tmpdir(), 'measured-client-'))

installPackages()
installChromium()
/**
 * The server's output is piped because the script reads from it when the server is ready.
 */
const server = spawn(process.execPath, ['scripts/start.mjs'], {
  env: { ...process.env, PORT: port, DATABASE: ':memory:', LARGE_COURSE: '1', DIST: dist },
  stdio: ['ignore', 'pipe', 'inherit'],
})
// Exit handlers also run after an uncaught error, so a failed measurement doesn't leave the server
// running on the port.
process.on('exit', () => server.kill())
await new Promise((resolve) => {
  server.stdout.on('data', (text) => String(text).includes(origin) && resolve())
})

const post = async (path, body, token) => {
  const headers = { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` }
  const response = await fetch(`${origin}/api${path}`, {
    method: 'POST',
    headers,
    body: JSON.stringify(body),
  })
  return response.json()
}
const { token } = await post('/login', { email: 'learner@example.com', password: 'password' })
const { data } = await fetch(`${origin}/api/courses?search=Everything`, {
  headers: { Authorization: `Bearer ${token}` },
}).then((response) => response.json())
await post(`/courses/${data[0].id}/enroll`, {}, token)

const browser = await chromium.launch({ executablePath: findChromium() })
const page = await browser.newPage({ viewport: { width: 390, height: 844 }, locale: 'vi' })
// Local storage belongs to an origin, so a page of this origin must be open before the token can
// be stored. The manifest runs none of the app's scripts, so the first visit below still has to
// load them.
await page.goto(`${origin}/manifest.json`)
await page.evaluate((value) => localStorage.setItem('access_token', value), token)
const devtools = await page.context().newCDPSession(page)
await devtools.send('Emulation.setCPUThrottlingRate', { rate: 6 })

const print = (label, milliseconds) =>
  console.log(`${label.padEnd(48)}${Math.round(milliseconds)} ms`)
/**
 * Measures until `run` resolves, so each action must wait for the result that a learner would see.
 */
async function measureTime(label, run) {
  const start = performance.now()
  await run()
  print(label, performance.now() - start)
}
const openCourse = async () => {
  await page.goto(`${origin}/lessons/large`)
  await page.getByText('Chủ đề 1.1', { exact: true }).waitFor()
}
await measureTime('First visit, from the network', openCourse)
// Uses the same page as the first visit, so whatever that visit stored in the browser is available
// now.
await measureTime('Second visit, from the device', openCourse)

/** Returns the longest time between two frames while an action runs in the page. */
async function measureLongestFrame(action) {
  // The measurements are kept on `window`, because separate `evaluate` calls share nothing but the
  // state of the page. For example, frames at 0, 16 and 216 ms give a longest time of 200 ms.
  await page.evaluate(() => {
    const frames = { longest: 0, lastTime: performance.now(), isMeasuring: true }
    const measureFrame = (now) => {
      frames.longest = Math.max(frames.longest, now - frames.lastTime)
      frames.lastTime = now
      if (frames.isMeasuring) requestAnimationFrame(measureFrame)
    }
    window.watchedFrames = frames
    requestAnimationFrame(measureFrame)
  })
  // Playwright sends the source of `action` to the page, so it can't use variables of this script.
  // The call waits for the promise of the action, and frames are measured until then.
  await page.evaluate(action)
  return page.evaluate(() => {
    window.watchedFrames.isMeasuring = false
    return window.watchedFrames.longest
  })
}

print(
  'Longest frame while a topic opens',
  await measureLongestFrame(async () => {
    const topics = [...document.querySelectorAll('button[aria-expanded]')]
    topics.find((topic) => topic.textContent.includes('1.1')).click()
    // Keeps measuring for half a second, since the topic's lessons are drawn after the click
    // returns.
    await new Promise((resolve) => setTimeout(resolve, 500))
  }),
)
print(
  'Longest frame while scrolling through it all',
  await measureLongestFrame(async () => {
    // Scrolls up to 42,000 pixels, one step of 700 per frame, so that each step has to be drawn.
    for (let i = 0; i < 60; i += 1) {
      window.scrollBy(0, 700)
      await new Promise((resolve) => requestAnimationFrame(resolve))
    }
  }),
)
// Return to the top, where the lessons of the opened topic 1.1 are.
await page.evaluate(() => window.scrollTo(0, 0))
await page.getByRole('button', { name: /^Bài 1\.1\.2 / }).click()
await page.waitForURL('**/listening/**')
const player = page.locator('audio')
await player.evaluate((audio) => audio.play())
print(
  'Longest frame while a finished lesson is noted',
  await measureLongestFrame(async () => {
    const audio = document.querySelector('audio')
    // Jumps to a tenth of a second before the end, so the recording finishes by itself. The three
    // seconds after that cover the work which its end sets off.
    audio.currentTime = audio.duration - 0.1
    await new Promise((resolve) => setTimeout(resolve, 3000))
  }),
)

await browser.close()
rmSync(dist, { recursive: true })
// Ends the script explicitly, which also runs the exit handler that stops the server.
process.exit()
