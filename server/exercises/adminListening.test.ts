/*
 * Checks the listening endpoints by sending requests to the whole app, signed in as an
 * administrator. The tests run in order against one in-memory store, so what one changes stays for
 * the next. Some make a new exercise to get known lines and times, while others rely on exercises
 * 1 to 4, which the app starts with.
 */
import { expect, test } from 'vitest'
import { createApp } from '../app'
import { openStore } from '../store'
import type { ListeningSubtitle } from './listening'

const app = createApp(openStore(':memory:'))

/**
 * Signs in anew for each request. Form data goes out untouched so that the runtime can set the
 * multipart boundary; other bodies become JSON. The status isn't returned, so a refusal shows in
 * the JSON alone.
 */
async function request(method: string, path: string, body?: object) {
  const account = JSON.stringify({ email: 'admin@example.com', password: 'password' })
  const signedIn = await app.request('/api/login', { method: 'POST', body: account })
  const { token } = await signedIn.json()
  const response = await app.request(`/api${path}`, {
    method,
    headers: { Authorization: `Bearer ${token}` },
    body: body instanceof FormData ? body : body && JSON.stringify(body),
  })
  return response.json()
}
const admin = (method: string, path: string, body?: object) =>
  request(method, `/admin/listening${path}`, body)

const newExercise = async (fields: object) =>
  (await admin('POST', '/exercises', { title: 'A', ...fields })).data.id as number

test('imports subtitles with milliseconds, after the existing lines or in place of them', async () => {
  const id = await newExercise({ subtitle: 'One.\n\nTwo.', duration_seconds: 10 })
  expect(await admin('POST', `/exercises/${id}/subtitles/sync`)).toEqual({ count: 2 })
  // Each sentence has its line by now, so a second sync adds nothing.
  expect(await admin('POST', `/exercises/${id}/subtitles/sync`)).toEqual({ count: 0 })
  const fetchTexts = async () =>
    (await admin('GET', `/exercises/${id}/subtitles`)).data.map(
      ({ text_en }: { text_en: string }) => text_en,
    )
  await admin('POST', `/exercises/${id}`, { subtitle: 'One.\nNew.\nTwo.' })
  await admin('POST', `/exercises/${id}/subtitles/sync`)
  expect(await fetchTexts()).toEqual(['One.', 'New.', 'Two.'])

  // Puts the awkward cases in one file: a byte order mark, Windows line ends, a comma or a dot
  // before the milliseconds, markup, and a text on two lines.
  const file = `\uFEFF1\r\n00:00:01,250 --> 00:00:03,075\r\n<i>Hello</i>\r\nthere.\r\n\r\n2\r\n01:00:04.5 --> 01:00:05,000\r\nBye.\r\n`
  const send = (clear_existing: string, content: BlobPart = file) => {
    const form = new FormData()
    form.set('file', new File([content], 'a.srt'))
    form.set('clear_existing', clear_existing)
    return admin('POST', `/exercises/${id}/import-subtitles-srt`, form)
  }
  expect(await send('false')).toEqual({ statistics: { imported: 2 } })
  expect(await fetchTexts()).toHaveLength(5)
  // In Latin-1 the é is a single byte, which isn't valid UTF-8 at the end of a file.
  expect((await send('true', Buffer.from(`${file}é`, 'latin1'))).message).toMatch('UTF-8')
  await send('true')
  // 01:00:04.5 is 3600 + 4.5 = 3604.5 seconds. The orders start at 1 again because the old lines
  // are gone.
  expect((await admin('GET', `/exercises/${id}/subtitles`)).data).toMatchObject([
    { order: 1, text_en: 'Hello there.', start_time: 1.25, end_time: 3.075 },
    { order: 2, text_en: 'Bye.', start_time: 3604.5, end_time: 3605 },
  ])
  // The exercise has no recording to cut.
  expect(await admin('POST', `/exercises/${id}/cut-all-subtitles`)).toEqual({
    successful: 0,
    failed: 2,
  })
})

test.each([
  [2, 0],
  [3, 3],
  [4, 6],
])('shows learners of exercise %i two new sentences at place %i', async (id, place) => {
  const texts = (await admin('GET', `/exercises/${id}`)).data.subtitle.split('\n')
  // `place` is the number of sentences before the new ones; with 0 they come first.
  texts.splice(place, 0, 'New.', 'Newer.')
  await admin('POST', `/exercises/${id}`, { subtitle: texts.join('\n') })
  await admin('POST', `/exercises/${id}/subtitles/sync`)
  const lines: ListeningSubtitle[] = (await request('GET', `/listening/exercises/${id}/subtitles`))
    .data
  // The learners' pages sort the sentences by time.
  const sortedLines = lines.toSorted((a, b) => a.start_time - b.start_time)
  // This holds when the new lines' start times fit between those of their neighbours.
  expect(sortedLines.map(({ text_en }) => text_en)).toEqual(texts)
})

test('gives a sentence after the last subtitle as much time as the others have on average', async () => {
  const id = await newExercise({ subtitle: 'One.\nTwo.', duration_seconds: 10 })
  await admin('POST', `/exercises/${id}/subtitles/sync`)
  await admin('POST', `/exercises/${id}`, { subtitle: 'One.\nTwo.\nThree.\nFour.' })
  await admin('POST', `/exercises/${id}/subtitles/sync`)
  const { data } = await admin('GET', `/exercises/${id}/subtitles`)
  const times = data.map((line: ListeningSubtitle) => [line.start_time, line.end_time])
  // The first two lines share the 10 seconds, 5 each. The two new sentences together get one
  // average length, 5 seconds, so 2.5 each, and run past the exercise's duration to 15.
  expect(times).toEqual([
    [0, 5],
    [5, 10],
    [10, 12.5],
    [12.5, 15],
  ])
})

test('keeps both Vietnamese texts of a subtitle equal, and its accepted answers unchanged', async () => {
  const listening_exercise_id = await newExercise({})
  const line = { listening_exercise_id, text_en: 'Hi.', start_time: 0, end_time: 1 }
  const translations = JSON.stringify({ 0: { en: 'Hello.' }, vi: { text: 'Chào.' } })
  // `text_vi` isn't sent here, so it has to come from `translations.vi`.
  const { data } = await admin('POST', '/subtitles', { ...line, translations })
  expect(data.text_vi).toBe('Chào.')
  const changed = await admin('POST', `/subtitles/${data.id}`, { text_vi: 'Chào bạn.' })
  expect(changed.data.translations).toEqual({ 0: { en: 'Hello.' }, vi: { text: 'Chào bạn.' } })

  const learners = await request('GET', `/listening/exercises/${listening_exercise_id}/subtitles`)
  // Learners get the accepted answers as a list, without the `vi` entry.
  expect(learners.data).toMatchObject([{ text_vi: 'Chào bạn.', translations: [{ en: 'Hello.' }] }])
})

test('removes the cut audio of a subtitle when its times or the recording change', async () => {
  const pieces = async (): Promise<boolean[]> => {
    const { data } = await admin('GET', '/exercises/1/subtitles')
    return data.map(({ audio_path }: { audio_path: string | null }) => Boolean(audio_path))
  }
  const all = await pieces()
  // If pieces were missing from the start, the checks for removed ones would prove little.
  expect(all).not.toContain(false)

  const { data: lines } = await admin('GET', '/exercises/1/subtitles')
  await admin('POST', `/subtitles/${lines[0].id}`, { text_vi: 'Chào.' })
  await admin('POST', `/subtitles/${lines[1].id}`, { end_time: lines[1].end_time + 1 })
  // A new translation keeps the piece, but a later end time drops it, so index 1 alone is false.
  expect(await pieces()).toEqual(all.map((_, i) => i !== 1))
  await admin('POST', `/subtitles/${lines[1].id}/cut-audio`)
  expect(await pieces()).toEqual(all)

  const form = new FormData()
  form.set('audios[0][file]', new File(['sound'], 'new.mp3'))
  form.set('audios[0][is_default]', '1')
  await admin('POST', '/exercises/1', form)
  // The pieces were cut from the previous recording, so a new default one makes them all outdated.
  expect(await pieces()).toEqual(all.map(() => false))
  const learners = await request('GET', '/listening/exercises/1/subtitles')
  expect(learners.data[0].audio).toBeNull()
})
