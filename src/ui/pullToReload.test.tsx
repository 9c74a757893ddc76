/*
 * Checks that the html element carries the class that blocks pull-to-reload as long as a lesson or
 * an open dialog is on the page, and loses it afterwards.
 */
import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { Dialog } from './Dialog'
import { useNoPullToReload } from './pullToReload'

function Lesson({ isDialogOpen }: { isDialogOpen: boolean }) {
  useNoPullToReload()
  return (
    <Dialog open={isDialogOpen} title="Words">
      Cat
    </Dialog>
  )
}

test('pulling down reloads neither a lesson after its dialog has closed nor a page with an open dialog', async () => {
  const isReloadBlocked = () => document.documentElement.matches('.overscroll-y-contain')
  const { rerender } = render(<Lesson isDialogOpen />)
  await screen.findByRole('dialog')
  rerender(<Lesson isDialogOpen={false} />)
  expect(isReloadBlocked()).toBe(true)
  // Replacing the lesson unmounts it and gives its block back, so from here on the class has to
  // come from the dialog.
  rerender(
    <Dialog open title="Words">
      Cat
    </Dialog>,
  )
  await screen.findByRole('dialog')
  expect(isReloadBlocked()).toBe(true)
  rerender(<p>Page</p>) // the dialog unmounts while open
  expect(isReloadBlocked()).toBe(false)
})
