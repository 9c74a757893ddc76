import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { waitForToast } from '@/testing/toasts'
import { Dialog } from './Dialog'
import { SelectField } from './fields'
import { IfLoadFailed } from './LoadFailure'
import { toast } from './toast'
import { useLoaded } from './useLoaded'

interface LevelSelectProps {
  load: () => Promise<string[]>
  onFailure?: () => void
}

function LevelSelect({ load, onFailure }: LevelSelectProps) {
  const levels = useLoaded(null, load, onFailure)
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
  expect(screen.queryByRole('alert')).toBeNull()
  await act(async () => secondResponse.reject(new Error('Refused')))
  expect(screen.getByRole('alert')).toHaveTextContent('No levels') // announced because the element is new
  expect(screen.getByRole('button', { name: 'Thử lại' })).toHaveFocus()

  load.mockResolvedValueOnce(['A1'])
  await userEvent.keyboard('{Enter}')
  await screen.findByRole('option', { name: 'A1' })
  expect(screen.getByLabelText('Level')).toHaveFocus()
})

test('focuses a dialog without fields after its data has loaded', async () => {
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('Refused'))
  function Details() {
    const details = useLoaded(null, load)
    return (
      <Dialog open title="Details">
        {details.data}
        <IfLoadFailed retryLabel="Thử lại" of={details}>
          No details
        </IfLoadFailed>
      </Dialog>
    )
  }
  render(<Details />)
  load.mockResolvedValueOnce('Loaded')
  await screen.findByRole('button', { name: 'Thử lại' })
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  await screen.findByText('Loaded')
  expect(screen.getByRole('dialog')).toHaveFocus()
})

test('doesn’t announce a failure that a toast has just announced', async () => {
  const load = () => Promise.reject(new Error('Refused'))
  render(<LevelSelect load={load} onFailure={() => toast.error('No levels')} />)
  const retry = await screen.findByRole('button', { name: 'Thử lại' })
  expect(screen.queryByRole('alert')).toBeNull()
  await userEvent.click(retry)
  await waitForToast('No levels')
  expect(screen.queryByRole('alert')).toBeNull()
})
