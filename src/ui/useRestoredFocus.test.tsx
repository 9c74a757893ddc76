import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type MouseEvent, useState } from 'react'
import { flushSync } from 'react-dom'
import { expect, test, vi } from 'vitest'
import { KeepHeight } from './KeepHeight'

function List() {
  const [names, setNames] = useState(['An', 'Bình', 'Chi'])
  const [loading, setLoading] = useState(false)
  const remove = (name: string) => {
    setLoading(true)
    setTimeout(() => {
      setNames((all) => all.filter((other) => other !== name))
      setLoading(false)
    }, 10)
  }
  return (
    <KeepHeight while={loading}>
      {!loading &&
        names.map((name) => (
          <li key={name}>
            {name} <button type="button">Sửa</button>
            <button type="button" onClick={() => remove(name)}>
              Xóa
            </button>
          </li>
        ))}
    </KeepHeight>
  )
}

test('moves the focus to the same button of the next row when a row is deleted', async () => {
  render(<List />)
  screen.getAllByRole('button', { name: 'Xóa' })[1]!.focus()
  await userEvent.keyboard('{Enter}')
  expect(await screen.findByText('Chi')).toBeVisible()
  expect(screen.queryByText('Bình')).toBeNull()
  expect(screen.getAllByRole('button', { name: 'Xóa' })[1]).toHaveFocus()
})

test('returns the focus to a button that is disabled while its request is running', async () => {
  function Switch() {
    const [isSaving, setSaving] = useState(false)
    const save = ({ currentTarget: button }: MouseEvent<HTMLElement>) => {
      // In browsers, the disabled button loses the focus, and React renders it before the click event
      // reaches the document. The test needs `blur` and `flushSync` for this.
      button.blur()
      flushSync(() => setSaving(true))
      setTimeout(() => setSaving(false), 200) // long enough for the next check on a busy machine
    }
    return (
      <KeepHeight while={false}>
        <button type="button" disabled={isSaving} onClick={save}>
          Bật
        </button>
      </KeepHeight>
    )
  }
  render(<Switch />)
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  expect(document.body).toHaveFocus()
  await waitFor(() => expect(screen.getByRole('button')).toHaveFocus())
})

test('keeps the focus on the next control if the list renders again when the user leaves a field', async () => {
  const onFocus = vi.fn<() => void>()
  function Places() {
    const [blurCount, setBlurCount] = useState(0)
    return (
      <KeepHeight while={false}>
        {/* In browsers React renders at once after a blur event. The test needs `flushSync` for
            this. */}
        <input onFocus={onFocus} onBlur={() => flushSync(() => setBlurCount(blurCount + 1))} />
        <button type="button">Move {blurCount}</button>
      </KeepHeight>
    )
  }
  render(<Places />)
  await userEvent.tab()
  await userEvent.tab()
  expect(screen.getByRole('button', { name: 'Move 1' })).toHaveFocus()
  expect(onFocus).toHaveBeenCalledOnce()
})
