import { screen, within } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { currentAddress, renderAt } from '@/testing/render'
import { ActivityHeader } from './ActivityHeader'
import { LearningHeader } from './LearningHeader'

test('shows only a close button by default, which replaces the lesson by the courses', async () => {
  const user = renderAt('/tasks/1', <LearningHeader showProgressBar currentIndex={3} />)
  expect(screen.getByRole('heading')).toHaveTextContent('Cuộc trò chuyện')
  expect(screen.getByText('0/0')).toBeVisible()
  const [leave, ...others] = screen.getAllByRole('button')
  expect(others).toEqual([])
  const { length } = window.history
  await user.click(leave!)
  expect(currentAddress()).toBe('/courses')
  expect(window.history).toHaveLength(length) // the back button doesn't return to the lesson
})

test('opens and closes the guide of an activity', async () => {
  const guide = { title: 'Guide', content: 'Listen first.', closeLabel: 'Understood' }
  const user = renderAt('/tasks/1', <ActivityHeader lessonId={1} guide={guide} />)
  await user.click(screen.getByRole('button', { name: 'Hướng dẫn cách học' }))
  expect(screen.getByRole('dialog')).toHaveTextContent('Listen first.')
  await user.click(screen.getByRole('button', { name: 'Understood' }))
  expect(screen.queryByRole('dialog')).toBeNull()
})

test('closes the settings after a click in the page, but not after a click in the header', async () => {
  const report = vi.fn()
  const setShowIPA = vi.fn()
  function Page() {
    const [isOpen, setIsOpen] = useState(false)
    return (
      <>
        <LearningHeader
          onReportIssue={report}
          showSettings={isOpen}
          setShowSettings={setIsOpen}
          showIPA
          setShowIPA={setShowIPA}
        />
        <p>Page</p>
      </>
    )
  }
  const user = renderAt('/tasks/1', <Page />)
  await user.click(screen.getByRole('button', { name: 'Cài đặt trò chuyện' }))
  await user.click(screen.getByRole('switch'))
  expect(setShowIPA).toHaveBeenCalledWith(false)
  await user.click(screen.getByRole('button', { name: 'Báo cáo lỗi' }))
  expect(report).toHaveBeenCalled()
  expect(screen.getByRole('switch')).toBeVisible()
  await user.click(screen.getByText('Page'))
  expect(screen.queryByRole('switch')).toBeNull()
  await user.click(screen.getByRole('button', { name: 'Cài đặt trò chuyện' }))
  await user.click(within(screen.getByRole('region')).getByRole('button', { name: 'Đóng' }))
  expect(screen.queryByRole('switch')).toBeNull()
})
