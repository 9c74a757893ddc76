import { screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { ChecklistProvider } from '@/session/ChecklistProvider'
import { NotificationProvider } from '@/session/NotificationProvider'
import { updateCurrentUser } from '@/session/user'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { currentAddress, renderAt } from '@/testing/render'
import { Navbar } from './Navbar'

test('leads from the top bar and its menu to the right pages', async () => {
  connectLocalServer()
  const { id } = await signInAs('admin')
  updateCurrentUser(id, { course_active: 1 })
  const user = renderAt(
    '/',
    <NotificationProvider>
      <ChecklistProvider>
        <Navbar />
      </ChecklistProvider>
    </NotificationProvider>,
  )
  await user.click(await screen.findByRole('button', { name: 'Tài khoản người dùng' }))
  const [logo, ...links] = screen.getAllByRole('link')
  expect(logo).toHaveAttribute('href', '/')
  expect(links.map((link) => `${link.textContent.trim()}: ${link.getAttribute('href')}`)).toEqual([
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

  const openedPages: string[] = []
  for (const button of screen.getAllByRole('button', { name: 'Checklist hàng ngày' })) {
    await user.click(button)
    openedPages.push(currentAddress())
  }
  expect(openedPages).toEqual(['/gamification/checkin', '/checklist'])
})
