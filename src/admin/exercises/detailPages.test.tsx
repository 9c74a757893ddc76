import { screen } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import AdminFlashcardSetDetailPage from './flashcards/AdminFlashcardSetDetailPage'
import AdminListeningExerciseDetailPage from './listening/detail/AdminListeningExerciseDetailPage'
import AdminWritingExerciseDetailPage from './writing/AdminWritingExerciseDetailPage'

test.each([
  [
    '/admin/listening-exercises/1',
    AdminListeningExerciseDetailPage,
    'Phụ Đề (6)',
    /^1 .*Good morning, my name is Anna\. .*Chào buổi sáng, tôi tên là Anna\./,
  ],
  [
    '/admin/writing/1',
    AdminWritingExerciseDetailPage,
    'Danh sách câu (6)',
    /^1 .*Good morning, my name is Anna\. .*Chào buổi sáng, tôi tên là Anna\./,
  ],
  ['/admin/flashcards/1', AdminFlashcardSetDetailPage, 'Tổng số: 6', /^1 morning buổi sáng/],
  [
    '/admin/flashcards/2',
    AdminFlashcardSetDetailPage,
    'Tổng số: 6',
    /^1 How many people .* Gia đình bạn /,
  ],
])('%s lists the parts of its record, and links to the form and the list', async (...tested) => {
  const [address, Page, count, firstRow] = tested
  connectLocalServer()
  await signInAs('admin')
  renderAt(
    address,
    <Routes>
      <Route path="/admin/:list/:id" element={<Page />} />
    </Routes>,
  )
  await screen.findByRole('row', { name: firstRow })
  expect(screen.getByText(count)).toBeVisible()
  const linkTo = (name: string) => screen.getByRole('link', { name }).getAttribute('href')
  expect(linkTo('Chỉnh Sửa')).toBe(`${address}/edit`)
  expect(linkTo('Quay Lại')).toBe(address.slice(0, -2))
})
