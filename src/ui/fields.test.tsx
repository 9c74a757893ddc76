/*
 * Tests how a `TextArea` with one row treats pasted line breaks: one at the end is dropped, one
 * inside the text stays.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { TextArea } from './fields'

test('pastes a spreadsheet cell into a field with one line without its last line break', async () => {
  const execCommand = vi.fn()
  Object.assign(document, { execCommand }) // missing in the test's DOM
  onTestFinished(() => void Reflect.deleteProperty(document, 'execCommand'))
  function Form() {
    const [text, setText] = useState('')
    return <TextArea label="Nghĩa" rows={1} value={text} onChange={setText} />
  }
  render(<Form />)
  await userEvent.click(screen.getByLabelText('Nghĩa'))
  await userEvent.paste('a cup\r\n')
  expect(execCommand).toHaveBeenCalledWith('insertText', false, 'a cup')
  await userEvent.paste('a cup\nof tea')
  // The mocked `execCommand` inserted nothing, so the field was still empty. This text doesn't end
  // with a break, so the normal paste fills it.
  expect(screen.getByLabelText('Nghĩa')).toHaveValue('a cup\nof tea')
})
