/*
 * Tests the advertising widget as a whole, from the server's response to the rendered links. A
 * local server answers the requests, and single tests replace its response where they need certain
 * links. The tests cover the timed rotation, a reload with fewer links, the reporting of clicks
 * and links that cannot be shown normally.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { cachedResponseHeader } from '@/api/cachedResponses'
import { connectLocalServer } from '@/testing/localServer'
import { AffiliateAdWidget } from './AffiliateAdWidget'

let server: ReturnType<typeof connectLocalServer>

beforeEach(() => {
  server = connectLocalServer()
})
// Also runs after a failed test, so faked intervals cannot leak into the next one.
afterEach(() => {
  vi.useRealTimers()
})

/**
 * Builds a response body whose ids and titles count from 1: the second URL gets the id 2 and the
 * title "Link 2".
 */
const links = (...urls: string[]) => ({
  data: urls.map((url, i) => ({ id: i + 1, title: `Link ${i + 1}`, url })),
})

test('shows one link at a time, changes it automatically and pauses under the pointer', async () => {
  server.replaceResponse('/affiliates/link/public', 200, links('https://a.b/', 'https://c.d/'))
  // Only the interval functions are faked, so timeouts still run in real time while the test waits
  // for the response.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  render(<AffiliateAdWidget layout="compact" />)
  // The pointer handlers are on the element around the link.
  const strip = (await screen.findByRole('link', { name: /Link 1/ })).parentElement!
  const advanceTime = (milliseconds: number) =>
    act(() => {
      vi.advanceTimersByTime(milliseconds)
    })

  await act(async () => {}) // let the effect start its interval
  advanceTime(5000)
  expect(screen.getByRole('link')).toHaveTextContent('Link 2')
  fireEvent.pointerEnter(strip)
  advanceTime(20_000)
  expect(screen.getByRole('link')).toHaveTextContent('Link 2')
  fireEvent.pointerLeave(strip)
  // The pause removed the old interval, so a full 5000 ms must pass again: nothing changes after
  // 4999, and one more brings back the first link.
  advanceTime(4999)
  expect(screen.getByRole('link')).toHaveTextContent('Link 2')
  advanceTime(1)
  expect(screen.getByRole('link')).toHaveTextContent('Link 1')
})

test('starts again at the first link if a reload brings fewer links', async () => {
  const cachedHeaders = { [cachedResponseHeader]: 'true' }
  vi.spyOn(server.app, 'fetch')
    .mockResolvedValueOnce(Response.json(links('a:', 'b:', 'c:'), { headers: cachedHeaders }))
    .mockResolvedValueOnce(Response.json(links('a:', 'b:')))
  render(<AffiliateAdWidget layout="compact" />)
  // Moves the index to 2, which would be past the end of the two links in the second response.
  await userEvent.click(await screen.findByRole('button', { name: 'Link 3' }))
  await screen.findByText(/Link 3/)
  fireEvent(window, new Event('online'))
  await screen.findByText(/Link 1/)
})

test('reports a click, and leaves the new tab to the browser, which blocks tabs that open later', async () => {
  // Stays undefined if the click never reaches the document, so the check for `false` also proves
  // that the listener ran.
  let isPrevented: boolean | undefined
  const handleClick = (event: Event) => {
    isPrevented = event.defaultPrevented
    event.preventDefault() // otherwise, the test would load the address
  }
  // React handles the click at its root container, below the document, so this listener sees
  // whether the component has prevented the default.
  document.addEventListener('click', handleClick, { once: true })
  render(<AffiliateAdWidget layout="list" limit={1} />)
  const link = await screen.findByRole('link')
  expect(link).toHaveAttribute('target', '_blank')
  fireEvent.click(link)
  expect(isPrevented).toBe(false)
  await waitFor(() =>
    expect(server.store.table('affiliates').get(1)).toMatchObject({ click_count: 1 }),
  )
})

test('does not open a "javascript:" URL or show a broken picture, and renders nothing without links', async () => {
  const [link] = links('javascript:alert(1)').data
  const data = [{ ...link, image_url: '/missing.png' }]
  const answer = server.replaceResponse('/affiliates/link/public', 200, { data })
  const { rerender, container } = render(<AffiliateAdWidget />)
  await userEvent.click(await screen.findByText('Link 1'))
  fireEvent.error(screen.getByRole('img'))
  expect(screen.queryByRole('img')).toBeNull()
  expect(screen.queryByRole('link')).toBeNull()

  answer.mockRestore()
  // The title is switched on to prove that the heading disappears as well.
  rerender(<AffiliateAdWidget category="none" showTitle />)
  await waitFor(() => expect(container).toBeEmptyDOMElement())
})
