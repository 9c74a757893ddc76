import { cleanup, screen, waitFor } from '@testing-library/react'
import type { ComponentType } from 'react'
import { Route, Routes } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import ConversationPage from './conversation/ConversationPage'
import WritingPage from './writing/WritingPage'
import FlashcardPage from './flashcards/FlashcardPage'
import ListeningPage from './listening/ListeningPage'
import SpeakingPage from './speaking/SpeakingPage'
import TaskPage from './task/TaskPage'
import TranslationPage from './translation/TranslationPage'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('learner')
  stubSounds()
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('sound'))
})

const openPage = (path: string, Page: ComponentType) =>
  renderAt(
    path.replace(/:\w+/, '1'),
    <Routes>
      <Route path={path} element={<Page />} />
    </Routes>,
  )

test.each<[string, ComponentType, string, number]>([
  ['/tasks/:taskId', TaskPage, 'Chào hỏi', 1],
  ['/flashcard/:flashcardId', FlashcardPage, 'Chào hỏi', 2],
  ['/listening/:listeningId', ListeningPage, 'Chào hỏi', 6],
  ['/writing/:writingId', WritingPage, 'Chào hỏi', 6],
  ['/speaking/:speakingId', SpeakingPage, 'Chào hỏi', 6],
  ['/translation/:translationId', TranslationPage, 'Greetings', 6],
])(
  'shows the title and reports the lesson of the content on %s',
  async (path, Page, title, lesson_id) => {
    const user = openPage(path, Page)
    const reportButton = await screen.findByRole('button', { name: 'Báo cáo lỗi' })
    expect(screen.getByRole('heading', { level: 1 })).toHaveTextContent(title)
    await user.click(reportButton)
    await user.type(await screen.findByLabelText('Mô tả vấn đề:'), 'No sound')
    await user.click(screen.getByRole('button', { name: 'Gửi báo cáo' }))
    await waitFor(() =>
      expect(
        server.requests.find((request) => request.path === '/issue-reports')?.body,
      ).toMatchObject({
        lesson_id,
      }),
    )
  },
)

const exercise = '/listening/exercises/1'
test.each<[string, ComponentType, string, string, string]>([
  ['/tasks/:taskId', TaskPage, '/tasks/1', 'tải bài học', 'tải bài học'],
  ['/flashcard/:flashcardId', FlashcardPage, '/flashcards/1', 'tải bộ thẻ', 'tìm thấy bộ thẻ'],
  ['/listening/:listeningId', ListeningPage, exercise, 'tải bài nghe', 'tải bài nghe'],
  ['/writing/:writingId', WritingPage, exercise, 'tải bài học', 'tìm thấy bài học'],
  ['/speaking/:speakingId', SpeakingPage, exercise, 'tải bài học', 'tìm thấy bài học'],
  ['/translation/:translationId', TranslationPage, exercise, 'tải bài dịch', 'tìm thấy bài học'],
  [
    '/conversation/:conversationId',
    ConversationPage,
    '/conversations/1',
    'tải hội thoại',
    'tìm thấy hội thoại',
  ],
])(
  'says on %s whether the content can’t be loaded or doesn’t exist',
  async (path, Page, recordPath, failure, absence) => {
    for (const [status, text] of [
      [500, failure],
      [404, absence],
    ] as const) {
      server.replaceResponse(recordPath, status)
      openPage(path, Page)
      await screen.findByText(new RegExp(`Không (thể )?${text}`))
      cleanup()
    }
  },
)
