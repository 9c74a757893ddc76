import { act, screen, waitFor } from '@testing-library/react'
import type { ComponentType } from 'react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { changeLanguage } from '@/i18n'
import type { ListeningSubtitle } from '@/learner/activity-kit/sentences/service'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { currentAddress, renderAt } from '@/testing/render'
import { listSounds } from '@/testing/sound'
import WritingPage from './dictation/WritingPage'
import SpeakingPage from './speaking/SpeakingPage'
import TranslationPage from './translation/TranslationPage'

let server: ReturnType<typeof connectLocalServer>

const giveRecording = (audio: string | null) =>
  server.store
    .table<{ id: number; audio: string | null }>('listening_exercises')
    .update(1, { audio })

beforeEach(async () => {
  server = connectLocalServer()
  giveRecording(null)
  await signInAs('learner')
  listSounds()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})

/** Opens a lesson over an exercise of these sentences. */
function open(path: string, Page: ComponentType, sentences: Partial<ListeningSubtitle>[]) {
  const lines = server.store.table<ListeningSubtitle & { listening_exercise_id: number }>(
    'listening_subtitles',
  )
  for (const { id } of lines.all()) lines.remove(id)
  for (const [order, sentence] of sentences.entries()) {
    lines.insert({
      listening_exercise_id: 1,
      order,
      start_time: order,
      end_time: order + 1,
      text_vi: `Câu ${order + 1}`,
      translations: {},
      ...sentence,
    })
  }
  return renderAt(
    path.replace(/:\w+/, '1'),
    <Routes>
      <Route path={path} element={<Page />} />
      <Route path="*" element={null} />
    </Routes>,
  )
}

const button = (name: string | RegExp) => screen.findByRole('button', { name })
const ended = () => screen.findByText(/Thời gian học/)

test('a lesson that could not be loaded can be left', async () => {
  server.answer('/listening/exercises/1/subtitles', 500)
  const user = open('/writing/:writingId', WritingPage, [])
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải bài học')
  await user.click(await button('Đóng'))
  expect(currentAddress()).toBe('/lessons')
})

test('in a dictation, a sentence that went wrong may be passed for as long as it is current', async () => {
  const user = open('/writing/:writingId', WritingPage, [{ text_en: 'Sit.' }, { text_en: 'Run!' }])
  const field = await screen.findByPlaceholderText('Nhập câu bạn nghe được...')
  await waitFor(() => expect(field).toHaveFocus())
  await user.keyboard('  {Enter}')
  expect(screen.getByRole('alert')).toHaveTextContent('Vui lòng nhập câu bạn nghe được')
  expect(screen.queryByRole('button', { name: 'Câu tiếp theo' })).toBeNull()
  await user.keyboard('set{Enter}')
  expect(screen.getByRole('alert')).toHaveTextContent('"Sit."')

  // To hear it again.
  await user.click(await button(/^Câu 1/))
  expect(field).toHaveValue('  set')
  await user.click(await button('Câu tiếp theo'))
  expect(field).toHaveValue('')
  await user.click(await button(/Trước/))
  expect(field).toHaveValue('')
  expect(await button(/Tiếp/)).toBeEnabled()
  expect(screen.queryByRole('button', { name: 'Câu tiếp theo' })).toBeNull()
})

test.each<[string, ComponentType, string]>([
  ['/writing/:writingId', WritingPage, 'Câu 2 / 2'],
  ['/translation/:translationId', TranslationPage, '✓ Sit.'],
])('on %s the next sentence is written in the same field', async (path, Page, next) => {
  const user = open(path, Page, [{ text_en: 'Sit.' }, { text_en: 'Run!' }])
  const field = await screen.findByRole('textbox')
  await user.type(field, 'sit{Enter}')
  await screen.findByText(next)
  await waitFor(() => expect(field).toHaveValue(''))
  await user.keyboard('run')
  expect(field).toHaveValue('run')
})

test('the next sentence leaves the focus to a report that is being written', async () => {
  const user = open('/writing/:writingId', WritingPage, [{ text_en: 'Sit.' }, { text_en: 'Run!' }])
  await user.type(await screen.findByPlaceholderText('Nhập câu bạn nghe được...'), 'sit{Enter}')
  await user.click(await button(/[Bb]áo/))
  const report = await screen.findByRole('textbox')
  await user.click(report)
  await screen.findByText('2 / 2')
  // The sentence is to sound only after its field would have taken the focus.
  await waitFor(() => expect(console.warn).toHaveBeenCalledTimes(2))
  expect(report).toHaveFocus()
})

test('a report that is being written outlives the lesson, which ends by itself', async () => {
  const user = open('/writing/:writingId', WritingPage, [{ text_en: 'Sit.' }])
  await user.type(await screen.findByPlaceholderText('Nhập câu bạn nghe được...'), 'sit{Enter}')
  await user.click(await button(/[Bb]áo/))
  const report = () => screen.findByLabelText('Mô tả vấn đề:')
  await user.type(await report(), 'No')
  await ended()
  await user.keyboard(' sound')
  expect(await report()).toHaveValue('No sound')
  await user.click(await button('Hủy'))
  expect(screen.getByRole('heading')).toHaveFocus()
  await user.click(await button('Học lại'))
  await user.click(await button(/[Bb]áo/))
  expect(await report()).toHaveValue('No sound')
})

test('words read aloud add up over takes, and signs need no hearing', async () => {
  connectMicrophone()
  const reference_text = 'Stop - or run, please!'
  const user = open('/speaking/:speakingId', SpeakingPage, [{ text_en: reference_text }])
  const say = async (hypothesis: string) => {
    await server.score(reference_text, { hypothesis, score: 70 })
    await user.click(await button('Bắt đầu ghi âm'))
    await user.click(await button('Dừng ghi âm'))
  }
  // The list beside it shows the sentence as well.
  const shown = () => screen.getAllByText(/^(Stop|____)/)[0]!.parentElement
  await user.click(await button('Ẩn'))
  expect(shown()).toHaveTextContent('____ _ __ ____ _______')
  await say('please stop')
  await waitFor(() => expect(shown()).toHaveTextContent('Stop - __ ____ please!'))
  await say('or run')
  await ended()
})

test('a translation takes every accepted rendering, and hints go round', async () => {
  const renderings = ['I am hungry', "I'm hungry.", 'I feel hungry']
  const translations = renderings.map((en, i) => ({ en, hint: `Hint ${i + 1}` }))
  const user = open('/translation/:translationId', TranslationPage, [
    { text_en: 'I want food.', translations },
    { text_en: '', translations: translations.slice(0, 2) },
  ])
  await screen.findByText('Hint 1')
  await user.click(await button('Gợi ý'))
  await user.click(await button('Gợi ý'))
  await screen.findByText('Hint 3')
  const field = screen.getByRole('textbox')
  await user.type(field, 'hungry{Shift>}{Enter}{/Shift}')
  expect(screen.getByRole('alert')).toHaveTextContent('"I want food."')
  expect(field).toHaveValue('hungry')
  await user.clear(field)
  await user.type(field, 'i’m hungry!{Enter}')
  await button("✓ I'm hungry.")

  // Two renderings: the third hint is the first again.
  await screen.findByText('Hint 1')
  await user.type(screen.getByRole('textbox'), '...{Enter}')
  expect(screen.getByRole('alert')).toHaveTextContent('"N/A"')
  await user.click(await button('Bỏ qua'))
  await ended()
  await act(() => changeLanguage('en'))
  expect(screen.getByRole('heading')).toHaveTextContent('Congratulations!')
  expect(await button('Learn again')).toBeVisible()
})

test('a line without a recording of its own plays its part of the exercise', async () => {
  const { players } = listSounds()
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response('', { status: 404 }))
  giveRecording('whole.ogg')
  const user = open('/writing/:writingId', WritingPage, [
    { text_en: 'Sit.', audio: 'own.ogg' },
    { text_en: 'Run!', start_time: 2, end_time: 3.5 },
  ])
  await user.click(await button(/Tiếp/))
  await waitFor(() => expect(players.at(-1)).toMatchObject({ currentTime: 2 }))
  const [line] = players.slice(-1)
  expect(line!.src).toContain('whole.ogg')
  const bar = document.querySelector('audio')!
  expect([bar.src, bar.currentTime]).toEqual([line!.src, 2])
  line!.report('timeupdate', { currentTime: 3.5 })
  expect(line!.isSilenced).toBe(true)
})
