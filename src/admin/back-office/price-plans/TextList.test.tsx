import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { TextList } from './TextList'

test('removes only the text whose button was pressed', async () => {
  const onChange = vi.fn<(texts: string[]) => void>()
  const texts = ['Courses', 'Games', 'Courses']
  render(<TextList label="Features" placeholder="Add" texts={texts} onChange={onChange} />)
  await userEvent.click(screen.getAllByRole('button', { name: 'Xóa Courses' })[1]!)
  expect(onChange).toHaveBeenCalledWith(['Courses', 'Games'])
})
