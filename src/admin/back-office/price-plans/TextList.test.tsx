/*
 * Checks how TextList removes entries when the same text occurs twice.
 */
import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { doubleClickInPlace } from '@/testing/doubleClick'
import { TextList } from './TextList'

test('removes only the text whose button was pressed, and only one text on a double click', () => {
  const onChange = vi.fn<(texts: string[]) => void>()
  const texts = ['Courses', 'Games', 'Courses']
  render(<TextList label="Features" placeholder="Add" texts={texts} onChange={onChange} />)
  // Index 1 picks the second "Courses" button, so removal by value would give the wrong order,
  // ['Games', 'Courses'].
  doubleClickInPlace(() => screen.getAllByRole('button', { name: 'Xóa Courses' })[1]!)
  expect(onChange.mock.calls).toEqual([[['Courses', 'Games']]])
})
