import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { doubleClickInPlace } from '@/testing/doubleClick'
import { Dialog } from './Dialog'
import { Form } from './Form'

function Page({ dismissable, onOuterSubmit }: { dismissable: boolean; onOuterSubmit: () => void }) {
  const [open, setOpen] = useState(false)
  return (
    <Form onSubmit={onOuterSubmit}>
      <button type="button" onClick={() => setOpen(true)}>
        open
      </button>
      <Dialog open={open} title="Inner" dismissable={dismissable} onClose={() => setOpen(false)}>
        <Form onSubmit={() => {}}>
          <button type="submit">save</button>
        </Form>
      </Dialog>
    </Form>
  )
}

test.each([true, false])(
  'closes the dialog on Escape only if it is dismissable (%s), and never submits the outer form',
  async (isDismissable) => {
    const user = userEvent.setup()
    const onOuter = vi.fn()
    render(<Page dismissable={isDismissable} onOuterSubmit={onOuter} />)
    const opener = screen.getByText('open')
    await user.click(opener)
    await user.click(await screen.findByText('save'))
    expect(onOuter).not.toHaveBeenCalled()

    await user.keyboard('{Escape}')
    expect(screen.queryByRole('dialog') === null).toBe(isDismissable)
    if (isDismissable) expect(opener).toHaveFocus()
  },
)

test('closes the dialog on a click outside, but not on the second click of the double click that opened it', () => {
  const onClose = vi.fn()
  const openDialog = () =>
    render(
      <Dialog open title="Word" onClose={onClose}>
        text
      </Dialog>,
    )
  render(<button onClick={openDialog}>open</button>)
  const findBackdrop = () => screen.queryByRole('dialog')?.parentElement
  doubleClickInPlace(() => findBackdrop() ?? screen.getByText('open'))
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.click(findBackdrop()!)
  expect(onClose).toHaveBeenCalledOnce()
})

test('keeps the dialog open while a request is running', async () => {
  const user = userEvent.setup()
  const onClose = vi.fn()
  const dialog = (isBusy: boolean) => (
    <Dialog open title="Saving" isBusy={isBusy} onClose={onClose}>
      text
    </Dialog>
  )
  const { rerender } = render(dialog(true))
  const close = await screen.findByRole('button', { name: 'Đóng' })
  await user.click(close)
  await user.keyboard('{Escape}')
  expect(onClose).not.toHaveBeenCalled()
  expect(close).toHaveFocus() // without a focus, Tab would lead to the page behind the dialog
  rerender(dialog(false))
  await user.click(close)
  await user.keyboard('{Escape}')
  expect(onClose).toHaveBeenCalledTimes(2)
})
