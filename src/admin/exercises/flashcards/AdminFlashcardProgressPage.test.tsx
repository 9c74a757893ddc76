import { screen } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { expect, test, vi } from 'vitest'
import { apiClient } from '@/api/client'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import AdminFlashcardProgressPage from './AdminFlashcardProgressPage'

test('keeps showing the progress when both the reset and the reload fail', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const server = connectLocalServer()
  await signInAs('admin')
  await apiClient.post('/vocabulary-progress', { vocabulary_id: 1, familiarity_level: 3 })
  const user = renderAt(
    '/admin/flashcards/1/progress',
    <Routes>
      <Route path="/admin/flashcards/:id/progress" element={<AdminFlashcardProgressPage />} />
    </Routes>,
  )
  await user.click((await screen.findAllByRole('button', { name: 'Đặt Lại Tiến Độ' }))[0]!)
  server.replaceResponse('/flashcard-progress/1/reset', 500)
  server.replaceResponse('/flashcards/1/progress', 500)
  const release = server.holdResponses('/flashcards/1/progress')
  await user.click(screen.getByRole('button', { name: 'Đặt Lại' }))
  await release()
  expect(screen.getAllByRole('button', { name: 'Đặt Lại Tiến Độ' })[0]).toBeVisible()
})
