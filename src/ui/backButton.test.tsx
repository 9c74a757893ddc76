import { act, render, screen, waitFor } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { Dialog } from './Dialog'
import { useDismiss } from './dismiss'

const watchers = new Set<EventTarget>()

class CloseWatcher extends EventTarget {
  constructor() {
    super()
    watchers.add(this)
  }
  destroy() {
    watchers.delete(this)
  }
}

beforeEach(() => {
  vi.stubGlobal('CloseWatcher', CloseWatcher)
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (Linux; Android 10; K)')
})
afterEach(() => void vi.unstubAllGlobals())

/** Presses the back button as Android does, and returns whether the page stays open. */
function pressBack() {
  const watcher = [...watchers].at(-1)
  if (!watcher) return false
  watchers.delete(watcher)
  act(() => void watcher.dispatchEvent(new Event('close')))
  return true
}

function Page({ isForm = false }) {
  const [isDialogOpen, setDialogOpen] = useState(true)
  const [isMenuOpen, setMenuOpen] = useState(true)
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
  for (let i = 0; i < 3; i++) expect(pressBack()).toBe(true)
  screen.getByRole('dialog')
})
