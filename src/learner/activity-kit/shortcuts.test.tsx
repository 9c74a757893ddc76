/*
 * Mounts a small page that uses `useShortcuts` and checks which shortcuts run, depending on where
 * the focus is. `open` renders the page and hands out helpers around one spy, which receives the
 * name of the shortcut that ran, or "pressed" for the Next button. A test moves the focus, sends
 * keys and compares the names collected since the last check. Keys go through `user.keyboard`
 * where the focus matters, and through `fireEvent` where an event needs fields that ordinary
 * typing wouldn't set.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useRef } from 'react'
import { expect, test, vi } from 'vitest'
import { useShortcuts } from './shortcuts'

interface Props {
  onShortcut: (key: string) => void
  hasAnswerField: boolean
  plainKeysWorkOutsideField?: boolean
}

const names = ['Enter', 'Ctrl+Enter', '1', 'Alt+S', 'Cmd+Space']

function Exercise({ onShortcut, hasAnswerField, plainKeysWorkOutsideField }: Props) {
  const answer = useRef<HTMLInputElement>(null)
  const shortcuts = Object.fromEntries(names.map((name) => [name, () => onShortcut(name)]))
  // When the option is undefined, the hook's own default applies: plain keys work everywhere
  // without an answer field, and only inside it with one.
  useShortcuts(shortcuts, hasAnswerField ? answer : undefined, { plainKeysWorkOutsideField })
  return (
    <>
      {hasAnswerField && <input ref={answer} aria-label="answer" />}
      <input aria-label="search" />
      <button type="button" onClick={() => onShortcut('pressed')}>
        Next
      </button>
      <button type="button" disabled>
        Previous
      </button>
    </>
  )
}

function open(hasAnswerField: boolean, plainKeysWorkOutsideField?: boolean) {
  const onShortcut = vi.fn<(key: string) => void>()
  const { unmount } = render(
    <Exercise {...{ onShortcut, hasAnswerField, plainKeysWorkOutsideField }} />,
  )
  const user = userEvent.setup()
  // `splice(0)` empties the spy's list as it reads it, so calls never leak into the next check.
  // `flat` turns [['Enter'], ['1']] into ['Enter', '1'].
  const takeCalls = () => onShortcut.mock.calls.splice(0).flat()
  const press = async (keys: string) => {
    await user.keyboard(keys)
    return takeCalls()
  }
  return { user, press, takeCalls, unmount }
}

/**
 * The closing tag releases Ctrl. Otherwise it would still be held for the next keys of the same
 * `user`.
 */
const enterAndCtrlEnter = '{Enter}{Control>}{Enter}{/Control}'

test('handles keys without Ctrl only while the answer field has the focus, if there is such a field', async () => {
  const { user, press, takeCalls, unmount } = open(true)
  expect(await press(enterAndCtrlEnter)).toEqual(['Ctrl+Enter'])
  await user.click(screen.getByLabelText('answer'))
  expect(await press(enterAndCtrlEnter)).toEqual(['Enter', 'Ctrl+Enter'])
  // Neither event may run the action: `isComposing` drops the first, and the second is a repeat,
  // for which the hook only prevents the default.
  fireEvent.keyDown(screen.getByLabelText('answer'), { key: 'Enter', keyCode: 229 })
  fireEvent.keyDown(screen.getByLabelText('answer'), { key: 'Enter', repeat: true })
  expect(takeCalls()).toEqual([])
  // On Android, while the last word is still underlined
  const phoneEnter = { key: 'Enter', keyCode: 13, isComposing: true }
  fireEvent.keyDown(screen.getByLabelText('answer'), phoneEnter)
  expect(takeCalls()).toEqual(['Enter'])
  await user.click(screen.getByLabelText('search'))
  expect(await press(enterAndCtrlEnter)).toEqual([])
  // This takes the search field away as well, so Ctrl+Enter would run again if the hook left its
  // listener on the window.
  unmount()
  expect(await press(enterAndCtrlEnter)).toEqual([])
})

test('handles keys on the whole page if there is no answer field, except while a dialog is open', async () => {
  const { press, unmount } = open(false)
  expect(await press(enterAndCtrlEnter)).toEqual(['Enter', 'Ctrl+Enter'])
  const dialog = document.body.appendChild(document.createElement('div'))
  dialog.role = 'dialog'
  expect(await press(enterAndCtrlEnter)).toEqual([])
  dialog.remove()
  // Tab moves the focus to the button, which Enter must still press.
  expect(await press('{Tab}{Tab}{Enter}')).toEqual(['pressed'])
  // The button still has the keyboard focus, but only Enter and Space are left to it.
  expect(await press('1')).toEqual(['1'])
  unmount()
})

test('handles Enter anywhere with `plainKeysWorkOutsideField`, and Alt+S by its physical key', async () => {
  const { user, press, takeCalls, unmount } = open(true, true)
  expect(await press('{Enter}')).toEqual(['Enter'])
  await user.click(screen.getByLabelText('answer'))
  expect(await press('{Enter}')).toEqual(['Enter'])
  // The name comes from `code`, not from the typed character: "KeyS" with Alt gives "Alt+S",
  // although `key` is "ß".
  fireEvent.keyDown(screen.getByLabelText('answer'), { key: 'ß', code: 'KeyS', altKey: true })
  fireEvent.keyDown(window, { key: ' ', code: 'Space', metaKey: true })
  expect(takeCalls()).toEqual(['Alt+S', 'Cmd+Space'])
  unmount()
})

test('keeps the focus in the answer field, but not in other fields, when a button is pressed', async () => {
  const { user, takeCalls } = open(true)
  // Next is covered by the hook's `mousedown` listener, and the disabled Previous by
  // `pointerdown`.
  for (const name of ['Next', 'Previous']) {
    await user.click(screen.getByLabelText('answer'))
    await user.click(screen.getByRole('button', { name }))
    expect(screen.getByLabelText('answer')).toHaveFocus()
    await user.click(screen.getByLabelText('search'))
    await user.click(screen.getByRole('button', { name }))
    expect(screen.getByLabelText('search')).not.toHaveFocus()
  }
  // Next was clicked once from each field. Keeping the focus must not swallow the click.
  expect(takeCalls()).toEqual(['pressed', 'pressed'])
})
