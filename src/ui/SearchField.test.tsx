import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { Form } from './Form'
import { useOnRetryRequest } from './retry'
import { SearchField } from './SearchField'

test('searches once after a pause, and keeps text that is typed during the search', async () => {
  const searchResponse = createDeferred<void>()
  const onSearch = vi.fn()
  function Page() {
    const [value, setValue] = useState('')
    const search = (text: string) => {
      onSearch(text)
      void searchResponse.promise.then(() => setValue(text))
    }
    return (
      <>
        <SearchField label="Tìm" value={value} onSearch={search} pause={50} />
        <button onClick={() => setValue('')}>Xóa</button>
      </>
    )
  }
  render(<Page />)
  const field = screen.getByRole('searchbox', { name: 'Tìm' })
  for (const value of ['a', 'an']) fireEvent.change(field, { target: { value } })
  await waitFor(() => expect(onSearch.mock.calls).toEqual([['an']]))
  await userEvent.type(field, 'h')
  await act(async () => searchResponse.resolve())
  expect(field).toHaveValue('anh')
  await waitFor(() => expect(onSearch).toHaveBeenLastCalledWith('anh'))
  await userEvent.click(screen.getByText('Xóa'))
  expect(field).toHaveValue('')
})

test('searches at once when the user presses Enter, and only asks for a retry if the text is the same', async () => {
  const onSearch = vi.fn()
  const onRetry = vi.fn()
  function Page() {
    useOnRetryRequest(onRetry)
    return <SearchField label="Tìm" value="" onSearch={onSearch} pause={60_000} />
  }
  render(<Page />)
  await userEvent.type(screen.getByRole('searchbox'), 'anh{Enter}')
  expect([onSearch.mock.calls, onRetry.mock.calls.length]).toEqual([[['anh']], 0])
  await userEvent.keyboard('{Enter}')
  expect([onSearch.mock.calls.length, onRetry.mock.calls.length]).toEqual([1, 1])
})

test('searches at once when the user leaves the field, so that a press hits no row of the previous search', async () => {
  const onSearch = vi.fn()
  render(<SearchField label="Tìm" value="" onSearch={onSearch} pause={60_000} />)
  await userEvent.type(screen.getByRole('searchbox'), 'anh')
  await userEvent.tab()
  expect(onSearch.mock.calls).toEqual([['anh']])
  await userEvent.tab({ shift: true })
  await userEvent.tab()
  expect(onSearch).toHaveBeenCalledTimes(1)
})

test.each([true, false])(
  'submits the surrounding form with Enter if asked to: %s',
  async (submitsForm) => {
    const onSubmit = vi.fn()
    render(
      <Form onSubmit={onSubmit}>
        <SearchField label="Tìm" value="" onSearch={() => {}} submitsForm={submitsForm} />
      </Form>,
    )
    await userEvent.type(screen.getByRole('searchbox'), '{Enter}')
    expect(onSubmit).toHaveBeenCalledTimes(submitsForm ? 1 : 0)
  },
)
