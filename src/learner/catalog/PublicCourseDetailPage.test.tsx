import { screen } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { expect, test } from 'vitest'
import { connectLocalServer } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import PublicCourseDetailPage from './PublicCourseDetailPage'

test.each([
  [404, 'Không tìm thấy khóa học'],
  [500, 'Không thể tải khóa học'],
])('after a response with status %i, shows "%s"', async (status, text) => {
  connectLocalServer().replaceResponse('/courses-public/slug/travel', status)
  renderAt(
    '/courses/travel',
    <Routes>
      <Route path="/courses/:slug" element={<PublicCourseDetailPage />} />
    </Routes>,
  )
  expect(await screen.findByText(text)).toBeVisible()
})
