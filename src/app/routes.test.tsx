import { cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { addresses } from '@/addresses'
import { updateCurrentUser, useSession } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress } from '@/testing/render'
import { App } from './App'

beforeEach(() => {
  connectLocalServer()
  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Recordings are not needed'))
  document.body.innerHTML = '<div id="root"></div>'
})

function openApp(address: string) {
  cleanup()
  window.history.replaceState(null, '', address.replaceAll(/:\w+/g, '1'))
  useSession.setState({ user: null, loading: true })
  render(<App />)
}

test('shows visitors the public pages, and asks them to sign in for all others', async () => {
  const { admin: _, ...learnerPages } = addresses
  const publicPages: string[] = []
  for (const [page, address] of Object.entries(learnerPages)) {
    openApp(address)
    await waitFor(() => expect(useSession.getState().loading).toBe(false))
    if (currentAddress() !== addresses.login) publicPages.push(page)
  }
  const accountPages = ['register', 'forgotPassword', 'resetPassword', 'profileSetup']
  const studyListPages = ['publicStudyLists', 'studyList', 'learnStudyList']
  const utilityPages = ['utilities', 'ipaPronunciation', 'pronunciationTrainer', 'idiomDictionary']
  const errorPages = ['unauthorized', 'forbidden', 'notFound', 'contact', 'serverError']
  expect(publicPages).toEqual([
    ...accountPages,
    'course',
    ...studyListPages,
    ...utilityPages,
    ...errorPages,
  ])

  openApp('/utility')
  const link = await screen.findByRole('link', { name: 'Đăng nhập' })
  expect(link).toHaveAttribute('href', '/login')
})

test('opens the right one of similar pages', async () => {
  await signInAs('learner')
  const headings = {
    '/review/vocabulary': 'Ôn tập từ vựng',
    '/review/sentences': 'Ôn tập câu',
    '/study-lists': 'Danh sách học của tôi',
    '/study-lists/public': 'Danh sách công khai',
    '/social/followers': 'Người theo dõi',
    '/social/following': 'Đang theo dõi',
    '/social/mutual': 'Bạn bè',
    '/listening/1': 'Luyện nghe',
    '/writing/1': 'Chép chính tả',
    '/speaking/1': 'Luyện nói',
    '/translation/1': 'Dịch',
    '/minigames/word-puzzle': 'Word Puzzle',
    '/minigames/word-matching': 'Word Matching',
    '/minigames/word-swipe': 'Word Swipe',
    '/minigames/word-shooter': /Word Shooter/,
  }
  for (const [address, name] of Object.entries(headings)) {
    openApp(address)
    await screen.findByRole('heading', { level: 1, name })
  }
})

test('leads from the bars and their menus to the right pages', async () => {
  const { id } = await signInAs('admin')
  updateCurrentUser(id, { course_active: 1 })
  openApp('/profile')
  const buttons = await screen.findAllByRole('button', { name: 'Checklist hàng ngày' })
  for (const [i, address] of ['/gamification/checkin', '/checklist'].entries()) {
    fireEvent.click(buttons[i]!)
    expect(currentAddress()).toBe(address)
  }
  fireEvent.click(screen.getByRole('button', { name: 'Tài khoản người dùng' }))
  fireEvent.click(screen.getByRole('button', { name: 'Tiện Ích' }))
  const linksIn = (bar: HTMLElement) =>
    within(bar)
      .getAllByRole<HTMLAnchorElement>('link')
      .map((link) => `${link.textContent.trim()}: ${link.pathname}`)
  expect(linksIn(screen.getAllByRole('navigation').at(-1)!)).toEqual([
    'Bài Học: /lessons',
    'Ôn Tập: /review',
    'Khóa Học: /courses',
    'Thành Tích: /gamification/leaderboard',
    'Mini game: /minigames',
    'Truyện Ngắn: /utility/stories',
    'Xem tất cả: /utility',
  ])
  expect(linksIn(screen.getByRole('banner'))).toEqual([
    'OveltaZaravav: /',
    'Bài học: /lessons',
    'Ôn tập: /review',
    'Khóa học: /courses',
    'Thành Tích: /gamification/leaderboard',
    'Tiện ích: /utility',
    'Thống kê: /stats',
    'Thống kê: /stats',
    'Hồ sơ cá nhân: /profile',
    'Dashboard Admin: /admin',
  ])
})
