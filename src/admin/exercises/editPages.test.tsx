import { screen, waitFor } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import AdminFlashcardSetEditPage from './flashcards/AdminFlashcardSetEditPage'
import AdminListeningExerciseEditPage from './listening/AdminListeningExerciseEditPage'
import AdminWritingExerciseEditPage from './writing/AdminWritingExerciseEditPage'

test.each([
  ['/admin/listening-exercises', AdminListeningExerciseEditPage, 'Sửa'],
  ['/admin/writing', AdminWritingExerciseEditPage, 'Sửa'],
  ['/admin/flashcards', AdminFlashcardSetEditPage, 'Gửi'],
])('%s/2/edit saves the record and returns to the list', async (list, Page, save) => {
  const server = connectLocalServer()
  await signInAs('admin')
  const user = renderAt(
    `${list}/2/edit`,
    <Routes>
      <Route path={`${list}/:id/edit`} element={<Page />} />
      <Route path={list} element="The list" />
    </Routes>,
  )
  await user.type((await screen.findAllByDisplayValue('Family'))[0]!, ' 2')
  const button = screen.getByRole('button', { name: save })
  await waitFor(() => expect(button).toBeEnabled())
  await user.click(button)
  await screen.findByText('The list')
  expect(currentAddress()).toBe(list)
  expect(server.requests.findLast(({ method }) => method === 'POST')!.path).toMatch(/\/2$/)
})
