import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { TextField } from './fields'
import { Form } from './Form'

afterEach(() => void vi.useRealTimers())

/** Submits a form on a page with a link, and returns the function that ends the request. */
async function submitForm() {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const response = createDeferred<void>()
  render(
    <>
      <Form aria-label="Name" onSubmit={() => response.promise}>
        <TextField label="Name" value="An" onChange={() => {}} />
      </Form>
      <a href="/next">Next</a>
    </>,
  )
  await userEvent.type(screen.getByRole('textbox'), '{Enter}')
  expect(screen.getByRole('form')).toHaveAttribute('inert')
  expect(document.body).toHaveFocus()
  return () => act(async () => response.resolve())
}

const canPressTab = () => fireEvent.keyDown(document.body, { key: 'Tab' }) // false if the page has prevented it

test('locks the fields and ignores Tab while the data is being sent, and then returns the focus', async () => {
  const endRequest = await submitForm()
  expect(canPressTab()).toBe(false)
  await endRequest()
  expect(screen.getByRole('form')).not.toHaveAttribute('inert')
  expect(screen.getByRole('textbox')).toHaveFocus()
})

test('lets keyboard users leave a form whose request takes longer, and then doesn’t move the focus back', async () => {
  const endRequest = await submitForm()
  await vi.advanceTimersByTimeAsync(3000)
  expect(canPressTab()).toBe(true)
  act(() => screen.getByRole('link').focus())
  await endRequest()
  expect(screen.getByRole('link')).toHaveFocus()
})
