/*
 * Checks that keyboard users keep their place when a row is deleted. All rows vanish while the
 * list loads, so the focused button leaves the page, and the focus has to be restored in the rows
 * that come back.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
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

test('a deleted row leaves the focus on the same button of the next one', async () => {
  render(<List />)
  screen.getAllByRole('button', { name: 'Xóa' })[1]!.focus()
  await userEvent.keyboard('{Enter}')
  expect(await screen.findByText('Chi')).toBeVisible()
  expect(screen.queryByText('Bình')).toBeNull()
  // Index 1 was the button of Bình and now belongs to Chi, because An and Chi remain.
  expect(screen.getAllByRole('button', { name: 'Xóa' })[1]).toHaveFocus()
})
