import { render, screen, waitFor } from '@testing-library/react'
import axios from 'axios'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { currentAddress, renderAt } from '@/testing/render'
import { ErrorBoundary } from './ErrorBoundary'
import { HttpErrorHandler } from './HttpErrorHandler'

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
})
afterEach(() => vi.restoreAllMocks())

test.each([
  [401, '/'],
  [403, '/403'],
  [404, '/404'],
  [422, '/500'],
  [0, '/500'],
])('a default-instance request that ends with %i leads to %s', async (status, address) => {
  renderAt('/login', <HttpErrorHandler>page</HttpErrorHandler>)
  const fetch = () =>
    status
      ? Promise.resolve(Response.json({}, { status }))
      : Promise.reject(new TypeError('offline'))
  const request = axios.get('http://localhost:3000/x', { adapter: 'fetch', env: { fetch } })
  await expect(request).rejects.toThrow()
  await waitFor(() => expect(currentAddress()).toBe(address))
})

test('a failure while rendering shows the last screen', () => {
  const Broken = () => {
    throw new Error('broken')
  }
  render(
    <ErrorBoundary>
      <Broken />
    </ErrorBoundary>,
  )
  expect(screen.getByRole('heading', { name: 'Đã xảy ra lỗi không mong muốn' })).toBeVisible()
})
