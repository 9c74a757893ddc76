import { screen } from '@testing-library/react'
import { Link } from 'react-router'
import { expect, test, vi } from 'vitest'
import { renderAt } from '@/testing/render'
import { PageViewTracker } from './PageViewTracker'

test('every navigation is reported, and never the secrets of a reset link', async () => {
  const tag = vi.fn()
  window.gtag = tag
  const user = renderAt(
    '/reset-password/?token=secret&email=a@b.c',
    <>
      <PageViewTracker />
      <Link to="/stats?tab=1#top">stats</Link>
    </>,
  )
  await user.click(screen.getByText('stats'))
  await user.click(screen.getByText('stats'))
  delete window.gtag

  const views = tag.mock.calls.filter(([command]) => command === 'event')
  expect(views.map(([, , { page_path }]) => page_path)).toEqual([
    '/reset-password/',
    '/stats?tab=1',
    '/stats?tab=1',
  ])
  expect(JSON.stringify(tag.mock.calls)).not.toContain('secret')
})
