import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { SelectField } from './fields'
import { IfLoadFailed } from './LoadFailure'
import { useLoaded } from './useLoaded'

function LevelSelect({ load }: { load: () => Promise<string[]> }) {
  const levels = useLoaded(null, load)
  return (
    <main>
      <SelectField label="Level" disabled={levels.loading} onChange={() => {}}>
        {levels.data?.map((level) => (
          <option key={level}>{level}</option>
        ))}
      </SelectField>
      <IfLoadFailed retryLabel="Thử lại" of={levels}>
        No levels
      </IfLoadFailed>
    </main>
  )
}

test('keeps the focus while loading again, announces a second failure, and then focuses the loaded field', async () => {
  const load = vi.fn<() => Promise<string[]>>().mockRejectedValueOnce(new Error('Refused'))
  render(<LevelSelect load={load} />)
  const secondResponse = createDeferred<string[]>()
  load.mockReturnValueOnce(secondResponse.promise)
  await userEvent.click(await screen.findByRole('button', { name: 'Thử lại' }))
  expect(screen.getByRole('alert')).not.toHaveTextContent('No levels')
  await act(async () => secondResponse.reject(new Error('Refused')))
  expect(screen.getByRole('alert')).toHaveTextContent('No levels') // announced because the text is new
  expect(screen.getByRole('button', { name: 'Thử lại' })).toHaveFocus()

  load.mockResolvedValueOnce(['A1'])
  await userEvent.keyboard('{Enter}')
  await screen.findByRole('option', { name: 'A1' })
  expect(screen.getByLabelText('Level')).toHaveFocus()
})
