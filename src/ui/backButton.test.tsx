/*
 * Checks who gets Android's back button when a menu is open inside a dialog. `pressBack` returns
 * whether the page handled the press, so false means that the browser would leave the page.
 */
import { render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { beforeEach, expect, test } from 'vitest'
import { stubBackButton } from '@/testing/backButton'
import { Dialog } from './Dialog'
import { useDismiss } from './dismiss'

let pressBack: () => boolean

beforeEach(() => void (pressBack = stubBackButton()))

function Page({ isForm = false }) {
  const [isDialogOpen, setDialogOpen] = useState(true)
  const [isMenuOpen, setMenuOpen] = useState(true)
  // React runs a parent's effects after its children's, so the menu's handler is added after any
  // from `Dialog` and gets the first press.
  const handlers = useDismiss(isMenuOpen, () => setMenuOpen(false))
  return (
    <Dialog
      open={isDialogOpen}
      title="Word"
      dismissable={!isForm}
      onClose={() => setDialogOpen(false)}
    >
      <div {...handlers}>{isMenuOpen && 'menu'}</div>
    </Dialog>
  )
}

test('Android’s back button closes a menu, then its dialog, and then leaves the page', async () => {
  render(<Page />)
  expect(pressBack()).toBe(true)
  expect(screen.queryByText('menu')).toBeNull()
  screen.getByRole('dialog')
  expect(pressBack()).toBe(true)
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(pressBack()).toBe(false)
})

test('Android’s back button neither closes a form nor leaves its page', () => {
  render(<Page isForm />)
  // The first press closes the menu, and the other two reach the form.
  for (let i = 0; i < 3; i++) expect(pressBack()).toBe(true)
  screen.getByRole('dialog')
})
