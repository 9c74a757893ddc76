import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer } from '@/testing/localServer'
import { AffiliateAdWidget } from './AffiliateAdWidget'

let server: ReturnType<typeof connectLocalServer>
const open = vi.fn()

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.stubGlobal('open', open.mockReset())
  server = connectLocalServer()
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const links = (...urls: string[]) => ({
  data: urls.map((url, i) => ({ id: i + 1, title: `Link ${i + 1}`, url })),
})

test('one link shows at a time, moves on by itself and waits under the pointer', async () => {
  server.answer('/affiliates/link/public', 200, links('https://a.b/', 'https://c.d/'))
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  render(<AffiliateAdWidget layout="compact" />)
  const strip = (await screen.findByRole('link', { name: /Link 1/ })).parentElement!
  const pass = (milliseconds: number) =>
    act(() => {
      vi.advanceTimersByTime(milliseconds)
    })

  await act(async () => {}) // the strip can be seen before its interval runs
  pass(5000)
  expect(screen.getByRole('link')).toHaveTextContent('Link 2')
  fireEvent.pointerEnter(strip)
  pass(20_000)
  expect(screen.getByRole('link')).toHaveTextContent('Link 2')
  fireEvent.pointerLeave(strip)
  pass(4999)
  expect(screen.getByRole('link')).toHaveTextContent('Link 2')
  pass(1)
  expect(screen.getByRole('link')).toHaveTextContent('Link 1')
})

test('a click is counted, and the link opens even when that fails', async () => {
  render(<AffiliateAdWidget layout="list" limit={1} />)
  const link = await screen.findByRole('link')
  await userEvent.click(link)
  await waitFor(() => expect(open).toHaveBeenCalledTimes(1))
  expect(open).toHaveBeenCalledWith(link.getAttribute('href'), '_blank', 'noopener,noreferrer')
  expect(
    server.store.table<{ id: number; click_count: number }>('affiliates').get(1),
  ).toMatchObject({ click_count: 1 })

  server.answer('/affiliates/1/click', 500)
  await userEvent.click(link)
  await waitFor(() => expect(open).toHaveBeenCalledTimes(2))
})

test('an address that would run in the page is no link, and without links there is nothing', async () => {
  const answer = server.answer('/affiliates/link/public', 200, links('javascript:alert(1)'))
  const { rerender, container } = render(<AffiliateAdWidget />)
  await userEvent.click(await screen.findByText('Link 1'))
  expect(screen.queryByRole('link')).toBeNull()
  expect(open).not.toHaveBeenCalled()

  answer.mockRestore()
  rerender(<AffiliateAdWidget category="none" showTitle />)
  await waitFor(() => expect(container).toBeEmptyDOMElement())
})
