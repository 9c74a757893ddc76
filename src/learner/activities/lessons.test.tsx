import { screen, waitFor } from '@testing-library/react'
import type { ComponentType } from 'react'
import { Route, Routes } from 'react-router'
import { expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
import WritingPage from './dictation/WritingPage'
import FlashcardPage from './flashcards/FlashcardPage'
import ListeningPage from './listening/ListeningPage'
import SpeakingPage from './speaking/SpeakingPage'
import TaskPage from './task/TaskPage'
import TranslationPage from './translation/TranslationPage'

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
    const { requests } = connectLocalServer()
    await signInAs('learner')
    stubSounds()
    vi.spyOn(window, 'fetch').mockImplementation(async () => new Response('sound'))
    vi.spyOn(console, 'log').mockImplementation(() => {})
    const user = renderAt(
      path.replace(/:\w+/, '1'),
      <Routes>
        <Route path={path} element={<Page />} />
      </Routes>,
    )
    const reportButton = await screen.findByRole('button', { name: 'Báo cáo lỗi' })
    expect(screen.getByRole('heading', { level: 1 })).toHaveTextContent(title)
    await user.click(reportButton)
    await user.type(await screen.findByLabelText('Mô tả vấn đề:'), 'No sound')
    await user.click(screen.getByRole('button', { name: 'Gửi báo cáo' }))
    await waitFor(() =>
      expect(requests.find((request) => request.path === '/issue-reports')?.body).toMatchObject({
        lesson_id,
      }),
    )
  },
)
