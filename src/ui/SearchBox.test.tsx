import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { SearchBox } from './SearchBox'

test.each([
  ['closes a phone’s keyboard', true],
  ['keeps the focus on a computer', false],
])('%s after Enter', async (_, isTouchScreen) => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: isTouchScreen } as MediaQueryList)
  render(<SearchBox placeholder="Tìm" onChange={() => {}} />)
  const field = screen.getByRole('searchbox')
  await userEvent.type(field, 'tea')
  expect(field).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  expect(document.activeElement === field).toBe(!isTouchScreen)
})
