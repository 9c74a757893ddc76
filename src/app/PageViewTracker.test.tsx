import { screen } from '@testing-library/react'
import { Link } from 'react-router'
import { expect, test, vi } from 'vitest'
import { thirdParties } from '../../scripts/thirdParties'
import { renderAt } from '@/testing/render'
import { PageViewTracker } from './PageViewTracker'

test('reports every navigation, but not the secrets in a password reset link', async () => {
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

test.each([
  ['/courses', true],
  ['/administrative-terms', true],
  ['/reset-password/?token=secret', false],
  ['/Admin', false],
  ['/admin/api-keys', false],
])(
  'decides whether to load third-party scripts when a visit starts at %s: %s',
  (address, isLoaded) => {
    const settings = { VITE_ADS_URL: 'https://ads.example/', VITE_ANALYTICS_ID: 'id' }
    const html = thirdParties(settings).transformIndexHtml('<!-- third parties -->')
    window.history.replaceState(null, '', address)
    const waitForLoad = vi.spyOn(window, 'addEventListener').mockImplementation(() => {})
    // oxlint-disable-next-line typescript/no-implied-eval -- as the browser runs it
    new Function(html.replace(/<.?script>/g, ''))()
    expect(waitForLoad).toHaveBeenCalledTimes(isLoaded ? 1 : 0)
    expect(Boolean(window.gtag)).toBe(isLoaded)
    delete window.gtag
  },
)
