/*
 * Runs `useEditedFields` on a record from `useLoaded`, and reloads that record by pretending that
 * the user returns to the app. `stored` plays the server, and `network` chooses how a load ends.
 * The load function reads both when it runs, so it is enough to change them before `returnToApp`.
 */
import { act, fireEvent, renderHook, waitFor } from '@testing-library/react'
import { expect, test } from 'vitest'
import { assignRequestToLoad } from '@/api/cachedResponses'
import { useEditedFields } from './useEditedFields'
import { useOnAppReturn } from './useOnAppReturn'
import { useLoaded } from './useLoaded'

test('keeps the edited fields and updates the others when the record changes on the server', async () => {
  let stored = { goals: 'exam', hours: 3 }
  let network: 'good' | 'kept' | 'broken' = 'good'
  const { result } = renderHook(() => {
    const { data, failure, refreshSilently } = useLoaded(null, async () => {
      if (network === 'broken') throw new Error('no network')
      if (network === 'kept') assignRequestToLoad()(true)
      return stored
    })
    useOnAppReturn(refreshSilently)
    return { ...useEditedFields(data ?? { goals: '', hours: 0 }), failure }
  })
  // The async `act` lets the reload settle before the values are checked.
  const returnToApp = () => act(async () => void fireEvent(document, new Event('visibilitychange')))
  await waitFor(() => expect(result.current.values).toEqual(stored))
  act(() => result.current.change({ hours: 10 }))

  stored = { goals: 'travel', hours: 5 }
  await returnToApp()
  expect(result.current.values).toEqual({ goals: 'travel', hours: 10 })

  // A cached response may be older than the visible data, so it is ignored.
  stored = { goals: 'exam', hours: 3 }
  for (network of ['kept', 'broken'] as const) {
    await returnToApp()
    expect(result.current.values).toEqual({ goals: 'travel', hours: 10 })
    expect(result.current.failure).toBeUndefined()
  }
  // Without the edit, `hours` shows the 5 of the last accepted load, not the 3 of the ignored
  // cached response.
  act(() => result.current.forget())
  expect(result.current.values).toEqual({ goals: 'travel', hours: 5 })
})
