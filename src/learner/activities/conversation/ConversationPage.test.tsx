import { act, render, screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { stubBackButton } from '@/testing/backButton'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { connectMicrophone } from '@/testing/microphone'
import { currentAddress, renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import ConversationPage from './ConversationPage'
import { LineWords } from './LineWords'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('', { status: 404 }))
})

const openPage = () =>
  renderAt(
    '/conversation/1?lesson=7',
    <Routes>
      <Route path="/conversation/:conversationId" element={<ConversationPage />} />
    </Routes>,
  )

test('shows a line with its pronunciation or its translation, plays it, and records the lesson of the address', async () => {
  const { players } = stubSounds()
  const microphone = connectMicrophone()
  const sentence = {
    name: 'Hello!',
    audio: 'hello.ogg',
    ipa: 'həˈloʊ',
    translations: { name: '你好' },
    translate_vn: 'Xin chào',
  }
  const data = {
    id: 1,
    lesson_id: 8,
    role_a_name: 'Anna',
    role_b_name: 'Minh',
    title: 'Greetings',
    description: 'Two people meet.',
    translations: {
      title: '问候',
      description: '两个人见面。',
      role_a_name: '👩 安娜',
      role_b_name: '明',
    },
    messages: [
      { id: 1, role: 'b', order: 2, message: 'Bye!', sentence: { translate_vn: 'Tạm biệt!' } },
      { id: 2, role: 'a', order: 1, sentence },
    ],
  }
  server.replaceResponse('/conversations/1', 200, { data })
  const user = openPage()
  const press = async (name: string | RegExp) =>
    user.click(await screen.findByRole('button', { name }))
  await screen.findByRole('button', { name: /^👩 安娜/ })
  await press(/^明/)
  expect(screen.getByRole('heading')).toHaveTextContent('问候')
  expect(screen.getByText('两个人见面。')).toBeVisible()

  const line = await screen.findByRole('button', { name: 'Hello!' })
  await press('Bật/tắt phiên âm IPA')
  expect(line).toHaveTextContent('Hello!/həˈloʊ/')
  await press('Bật/tắt phiên âm IPA')
  await press('Bật/tắt bản dịch')
  expect(line).toHaveTextContent('Hello!你好')
  for (const text of ['👩 安娜', '👩']) expect(screen.getByText(text)).toBeVisible()
  await waitFor(() => expect(players).toHaveLength(1))
  act(() => players[0]!.report('ended'))
  await user.click(line)
  act(() => players[1]!.report('ended'))
  await screen.findByText('Bye!')
  expect(screen.getByText('Tạm biệt!')).toBeVisible()
  expect(screen.getByText('明 (Bạn)')).toBeVisible()

  await user.dblClick(await screen.findByRole('button', { name: 'Bắt đầu ghi âm' }))
  await waitFor(() => expect(microphone.isOpen).toBe(true))
  microphone.heard = '' // so that the conversation doesn't wait for a score
  await user.click(line)
  expect(microphone.isOpen).toBe(false) // the microphone would record the line
  act(() => players[2]!.report('ended'))
  await press('Hãy nói...')
  await screen.findByText(/Thời gian học/)
  const getPlayedFiles = () => players.map(({ src }) => src.split(/[=/]/).at(-1))
  await waitFor(() =>
    expect(getPlayedFiles()).toEqual([
      'hello.ogg',
      'hello.ogg',
      'hello.ogg',
      'lesson-completed.wav',
    ]),
  )
  const results = server.store.table<{ id: number; lesson_id: number }>('lesson_progresses')
  expect(results.all().at(-1)?.lesson_id).toBe(7)
})

test('Android’s back button leaves the lesson while the learner chooses a role', async () => {
  const pressBack = stubBackButton()
  openPage()
  await screen.findByRole('dialog')
  expect(pressBack()).toBe(true)
  expect(currentAddress()).toBe('/lessons')
})

test('highlights the words that the learner still has to say', () => {
  const pronunciation = {
    transcript: 'hello word',
    recognizedWords: ['hello', 'word'],
    correctWords: ['hello'],
    allWords: ['hello', 'world'],
  }
  render(<LineWords text="Hello, world!" pronunciation={pronunciation} />)
  expect(screen.getByText('Hello,')).not.toHaveClass('text-red-700')
  expect(screen.getByText('world!')).toHaveClass('text-red-700')
})
