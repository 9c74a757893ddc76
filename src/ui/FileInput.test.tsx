import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { FileInput } from './FileInput'

test('removes a file that has changed since, but not the one that was chosen in its place', async () => {
  const onFile = vi.fn()
  render(<FileInput aria-label="SRT" onFile={onFile} />)
  const input = screen.getByLabelText<HTMLInputElement>('SRT')
  const changedFile = new File(['old'], 'lesson.srt')
  const check = createDeferred<ArrayBuffer>()
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockReturnValue(check.promise)
  const correctedFile = new File(['new'], 'lesson.srt')
  await userEvent.upload(input, changedFile)
  await userEvent.upload(input, correctedFile) // `upload` also clicks the field
  check.reject(new Error('The file has changed'))
  await new Promise((resolve) => setTimeout(resolve))
  expect(onFile).toHaveBeenLastCalledWith(correctedFile)

  fireEvent.click(input)
  await waitFor(() => expect(onFile).toHaveBeenLastCalledWith(null))
})
