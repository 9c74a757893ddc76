import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { useFileReader } from './chosenFile'

test('keeps only the last chosen file if an earlier one takes longer to read', async () => {
  const { result } = renderHook(useFileReader)
  const onRead = vi.fn()
  const slowFile = createDeferred<string>()
  await act(async () => {
    void result.current.read(slowFile.promise, onRead)
    await result.current.read(Promise.resolve('second'), onRead)
  })
  expect(result.current.isReading).toBe(false)
  await act(async () => slowFile.resolve('first'))
  expect(onRead.mock.calls).toEqual([['second']])
})
