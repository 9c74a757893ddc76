import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { DataTable } from './DataTable'

function Lines() {
  const [isEditing, setIsEditing] = useState(true)
  return (
    <>
      <DataTable
        label="Phụ đề"
        columns={[{ header: 'Câu', cell: () => 'Hello' }]}
        rows={[{ id: 1 }]}
        instead={() => isEditing && <button onClick={() => setIsEditing(false)}>Lưu</button>}
      />
      <input aria-label="Tìm kiếm" onChange={() => setIsEditing(false)} />
    </>
  )
}

test('brings a row back into view when its form closes, unless the focus is elsewhere', async () => {
  const scroll = vi.spyOn(Element.prototype, 'scrollIntoView').mockImplementation(() => {})
  const { unmount } = render(<Lines />)
  await userEvent.click(screen.getByRole('button', { name: 'Lưu' }))
  expect(scroll.mock.contexts).toEqual([screen.getByRole('row', { name: 'Hello' })])
  unmount()
  scroll.mockClear()
  render(<Lines />)
  await userEvent.type(screen.getByLabelText('Tìm kiếm'), 'a')
  expect(screen.getByRole('row', { name: 'Hello' })).toBeVisible()
  expect(scroll).not.toHaveBeenCalled()
})
