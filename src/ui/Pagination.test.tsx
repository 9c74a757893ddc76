import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { PageBar } from './PageBar'
import { Pagination, getPaginationItems } from './Pagination'

test.each([
  [1, 20, false, '1 2 3 4 5 6 ... 20'],
  [4, 20, false, '1 2 3 4 5 6 ... 20'],
  [5, 20, false, '1 ... 3 4 5 6 7 8 ... 20'],
  [10, 20, false, '1 ... 8 9 10 11 12 13 ... 20'],
  [15, 20, false, '1 ... 13 14 15 16 17 18 ... 20'],
  [16, 20, false, '1 ... 15 16 17 18 19 20'],
  [20, 20, false, '1 ... 15 16 17 18 19 20'],
  [1, 20, true, '1 2 3 4 ... 20'],
  [4, 20, true, '1 ... 3 4 5 6 ... 20'],
  [18, 20, true, '1 ... 17 18 19 20'],
  [3, 7, false, '1 2 3 4 5 6 7'],
  [1, 8, false, '1 2 3 4 5 6 ... 8'],
  [5, 8, false, '1 ... 3 4 5 6 7 8'],
])('shows page %i of %i (narrow screen: %s) as "%s"', (current, total, narrow, expected) => {
  expect(getPaginationItems(current, total, narrow).join(' ')).toBe(expected)
})

test('disables "previous" on the first page and "next" on the last, and opens the other pages', async () => {
  const onPageChange = vi.fn()
  const bar = (page: number) => (
    <Pagination currentPage={page} totalPages={3} onPageChange={onPageChange} />
  )
  const { rerender } = render(bar(1))

  expect(screen.getByRole('button', { name: 'Trước' })).toBeDisabled()
  await userEvent.click(screen.getByRole('button', { name: 'Sau' }))
  await userEvent.click(screen.getByRole('button', { name: '3' }))
  rerender(bar(3))
  expect(screen.getByRole('button', { name: 'Sau' })).toBeDisabled()
  await userEvent.click(screen.getByRole('button', { name: 'Trước' }))
  expect(onPageChange.mock.calls).toEqual([[2], [3], [2]])
})

test('counts fast clicks on "next", but not the second click of a double click on a page number', async () => {
  const onPageChange = vi.fn()
  const pageChange = { currentPage: 1, onPageChange }
  const [back, forward] = ['Back', 'Next'].map((text) => ({ wide: text, narrow: text }))
  render(
    <>
      <Pagination {...pageChange} totalPages={3} />
      <PageBar {...pageChange} lastPage={5} pages={[4]} back={back!} forward={forward!} />
    </>,
  )
  for (const name of ['Sau', '3', 'Next', '4']) {
    await userEvent.dblClick(screen.getByRole('button', { name }))
  }
  expect(onPageChange.mock.calls.flat()).toEqual([2, 2, 3, 2, 2, 4])
})
