/*
 * Checks that `useNextPictures` waits for the visible picture, and that a newer url replaces one
 * that is still waiting.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useNextPictures } from './nextPictures'

function Card({ next }: { next: string }) {
  useNextPictures([null, next])
  return <img src="current.png" alt="current" />
}

test('downloads the picture of the next card when the current one is there', async () => {
  const downloads: string[] = []
  class Picture {
    set src(url: string) {
      downloads.push(url)
    }
  }
  vi.stubGlobal('Image', Picture)
  // Makes the visible picture count as still loading, so the hook must wait for its load event.
  vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(false)
  const { rerender } = render(<Card next="skipped.png" />)
  rerender(<Card next="next.png" />)
  // Gives pending promises time to settle, so that a premature download would be recorded.
  await new Promise((done) => setTimeout(done))
  expect(downloads).toEqual([])
  fireEvent.load(screen.getByRole('img'))
  await vi.waitFor(() => expect(downloads).toEqual(['next.png']))
})
