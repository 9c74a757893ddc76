import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { stubSounds } from '@/testing/sound'
import { useSounds } from './useSounds'

test('plays one recording at a time, and stops on a second press and on unmount', async () => {
  const { players } = stubSounds()
  const { result, unmount } = renderHook(() => useSounds())
  const press = (address: string) => act(async () => result.current.toggle(address))
  await press('a')
  await press('b')
  expect(players[0]!.pause).toHaveBeenCalled()
  expect(result.current.current).toBe('b')
  await press('b')
  expect(result.current.current).toBeNull()
  expect(players).toHaveLength(2)

  await act(async () => {
    result.current.play('c', { from: 2, to: 5 })
    result.current.play('d')
  })
  players[2]!.report('timeupdate', { currentTime: 5 })
  expect(players[2]!.pause).toHaveBeenCalled()
  expect(players[3]!.pause).not.toHaveBeenCalled()
  unmount()
  expect(players[3]!.pause).toHaveBeenCalled()
})

test('reports no failure for a recording that was stopped', async () => {
  stubSounds('NotSupportedError')
  const onFailure = vi.fn()
  const { result } = renderHook(() => useSounds(onFailure))
  await act(async () => result.current.toggle('a'))
  expect(onFailure).toHaveBeenCalledOnce()
  expect(result.current.current).toBeNull()
  await act(async () => {
    result.current.toggle('a')
    result.current.stop()
  })
  expect(onFailure).toHaveBeenCalledOnce()
})

test('plays a recording again on the next press after it has ended', async () => {
  const { players } = stubSounds()
  const { result } = renderHook(() => useSounds())
  await act(async () => result.current.toggle('a', { from: 2, to: 9 }))
  act(() => players[0]!.report('ended', { currentTime: 4 }))
  await act(async () => result.current.toggle('a'))
  expect(players).toHaveLength(2)
})
