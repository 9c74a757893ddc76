import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { TextField } from './fields'
import { Form } from './Form'

test('locks the fields while the data is being sent, and keeps and returns the focus', async () => {
  const response = createDeferred<void>()
  render(
    <>
      <Form aria-label="Name" onSubmit={() => response.promise}>
        <TextField label="Name" value="An" onChange={() => {}} />
      </Form>
      <a href="/next">Next</a>
    </>,
  )
  const field = screen.getByRole('textbox')
  await userEvent.type(field, '{Enter}')
  expect(screen.getByRole('form')).toHaveAttribute('inert')
  act(() => field.blur()) // as browsers do in a locked form
  await userEvent.tab()
  expect(screen.getByRole('link')).not.toHaveFocus()
  await act(async () => response.resolve())
  expect(screen.getByRole('form')).not.toHaveAttribute('inert')
  expect(field).toHaveFocus()
})
