import { screen, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import StoriesPage from './StoriesPage'
import { estimateReadingTime, getStoryLevelColor } from './StoryCards'

let server: ReturnType<typeof connectLocalServer>

beforeEach(async () => {
  vi.spyOn(window, 'scrollTo').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('learner')
})

const getStoryRequests = () =>
  server.requests
    .filter(({ path }) => path.startsWith('/stories'))
    .map(({ path }) => path.replace('active=true&per_page=12&', ''))

test('searches after each typed letter, returns to page 1 when the level changes, and keeps the filters after an error', async () => {
  const user = renderAt('/utility/stories', <StoriesPage />)
  const moreButton = await screen.findByRole('button', { name: 'Xem thêm' })
  expect(document.querySelectorAll('a[href^="/utility/stories/"]')).toHaveLength(12)
  expect(screen.getByText('A forgotten umbrella brings two neighbours together.')).toBeVisible()
  await user.click(moreButton)
  await screen.findByRole('link', { name: /The Silence Collector/ })
  await user.click(screen.getByRole('button', { name: /^B1/ }))
  await screen.findByRole('link', { name: /Gate Twelve/ })
  expect(screen.queryByRole('navigation')).toBeNull()

  await user.type(screen.getByRole('searchbox'), 'map')
  expect(getStoryRequests()).toEqual([
    '/stories?page=1',
    '/stories?page=2',
    '/stories?level_id=3&page=1',
    '/stories?search=m&level_id=3&page=1',
    '/stories?search=ma&level_id=3&page=1',
    '/stories?search=map&level_id=3&page=1',
  ])
  await screen.findByRole('link', { name: /A Map Without Names/ })
  expect(server.requests.filter(({ path }) => path.startsWith('/affiliates'))).toHaveLength(1)

  const failing = server.replaceResponse('/stories', 500)
  await user.click(screen.getByRole('button', { name: /^A1/ }))
  expect(await screen.findByRole('alert')).toHaveTextContent('Không thể tải truyện')
  failing.mockRestore()
  await user.clear(screen.getByRole('searchbox'))
  await waitFor(() => expect(screen.getAllByRole('link').length).toBeGreaterThan(2))
  await user.type(screen.getByRole('searchbox'), 'zz')
  expect(await screen.findByText('Không tìm thấy truyện')).toBeVisible()
})

test.each([
  ['', '3 min'],
  [Array(200).fill('a').join(' '), '1 min'],
  [Array(201).fill('a').join(' '), '2 min'],
])('estimates the reading time from the number of words', (content, time) =>
  expect(estimateReadingTime(content)).toBe(time),
)

test('chooses the colour of a level by its code, or by its name if the code is empty', () => {
  const red = getStoryLevelColor({ code: 'C1' })
  expect(getStoryLevelColor({ code: 'c1', name: 'A1' })).toBe(red)
  expect(getStoryLevelColor({ code: '', name: 'c1' })).toBe(red)
  expect(getStoryLevelColor(null)).not.toBe(red)
})
