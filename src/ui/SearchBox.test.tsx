import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { TextField } from './fields'
import { SearchBox } from './SearchBox'

const searchBox = <SearchBox placeholder="Tìm" onChange={() => {}} />
const searchField = <TextField type="search" label="Tìm" onChange={() => {}} />

test.each([
  ['closes a phone’s keyboard', true, searchBox],
  ['closes a phone’s keyboard in the admin console', true, searchField],
  ['keeps the focus on a computer', false, searchBox],
])('%s after Enter', async (_, isTouchScreen, search) => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: isTouchScreen } as MediaQueryList)
  render(search)
  const field = screen.getByRole('searchbox')
  await userEvent.type(field, 'tea')
  expect(field).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  expect(document.activeElement === field).toBe(!isTouchScreen)
})
