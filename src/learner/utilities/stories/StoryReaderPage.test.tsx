import { screen } from '@testing-library/react'
import { Route, Routes } from 'react-router'
import { expect, test } from 'vitest'
import { addresses } from '@/addresses'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import StoryReaderPage from './StoryReaderPage'

test('offers to load a story again after a failure, but not if the story is missing, and says if a translation is missing', async () => {
  const server = connectLocalServer()
  await signInAs('learner')
  const showStory = (id: number) =>
    renderAt(
      `/utility/stories/${id}`,
      <Routes>
        <Route path={addresses.story} element={<StoryReaderPage />} />
      </Routes>,
    )
  const offline = server.goOffline()
  const user = showStory(1)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải truyện')
  offline.mockRestore()
  await user.click(screen.getByRole('button', { name: 'Làm mới' }))
  await user.click(await screen.findByRole('button', { name: /Switch to Vietnamese/ }))
  for (const speed of ['1x', '1.25x', '1.5x', '2x', '1x']) {
    await user.click(screen.getByRole('button', { name: speed }))
  }
  expect(screen.getByText(/^Sáng nào Lan cũng đi làm/)).toBeVisible()

  document.body.replaceChildren()
  showStory(999)
  expect(await screen.findByRole('alert')).toHaveTextContent('Không tìm thấy')
  expect(screen.queryByRole('button')).toBeNull()

  document.body.replaceChildren()
  server.replaceResponse('/stories/2', 200, { data: { content_en: 'Hi!', content_vi: null } })
  const reader = showStory(2)
  await reader.click(await screen.findByRole('button', { name: /Switch to Vietnamese/ }))
  expect(screen.getByText('Nội dung tiếng Việt không có sẵn')).toBeVisible()
})
