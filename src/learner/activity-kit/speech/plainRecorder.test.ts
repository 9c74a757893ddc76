/*
 * Drives `usePlainRecorder` with a simulated microphone through starting, stopping, interruption
 * and failure. `connectMicrophone` installs the device before recording starts, and its returned
 * object shows whether it is open. A deferred `grant` holds back the permission, so that tests can
 * act between the press and the opening. Each outcome is checked in the hook's state, in the two
 * callback spies and in the release of the microphone.
 */
import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { connectMicrophone } from '@/testing/microphone'
import { usePlainRecorder } from './plainRecorder'

const onClip = vi.fn()
const onFailure = vi.fn()
const open = () => renderHook(() => usePlainRecorder({ onClip, onFailure, refusalText: 'Refused' }))

beforeEach(() => {
  onClip.mockClear()
  onFailure.mockClear()
  // Only the interval that counts the seconds is faked. Timeouts stay real, so asynchronous steps
  // that use them still finish.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  return () => vi.useRealTimers()
})

test('records until it is stopped, and keeps the clip until the next recording is finished', async () => {
  const microphone = connectMicrophone({ types: ['audio/ogg'] })
  const { result } = open()
  await act(() => result.current.start())
  // 65 ticks of the one-second interval.
  act(() => void vi.advanceTimersByTime(65_000))
  expect(result.current).toMatchObject({ isRecording: true, seconds: 65, clip: null })

  await act(() => result.current.stop())
  const { clip, address } = result.current
  expect(clip?.type).toBe('audio/ogg')
  expect(address).toMatch(/^blob:/)
  expect(microphone.isOpen).toBe(false)

  await act(() => result.current.start())
  // The counter restarts at once, but the previous clip stays until `stop` delivers a new one.
  expect(result.current).toMatchObject({ isRecording: true, seconds: 0, clip })
  await act(() => result.current.stop())
  expect(result.current.clip).not.toBe(clip)
})

test('opens the microphone once after a double press, and releases it on unmount', async () => {
  const grant = createDeferred()
  const microphone = connectMicrophone({ grant: grant.promise })
  const { result, unmount } = open()
  // Not awaited yet: both starts wait for the permission, which is granted only on the next line.
  const presses = act(() => Promise.all([result.current.start(), result.current.start()]))
  grant.resolve()
  await presses
  expect(microphone).toMatchObject({ isOpen: true, timesOpened: 1 })
  unmount()
  expect(microphone.isOpen).toBe(false)
})

test('pauses the page’s sounds, and ends the recording when one of them plays again', async () => {
  const grant = createDeferred()
  const microphone = connectMicrophone({ grant: grant.promise })
  const { result } = open()
  const audio = document.body.appendChild(document.createElement('audio'))
  onTestFinished(() => audio.remove())
  await audio.play()
  let firstStart: unknown
  // `start` stays pending until the permission is granted, so its promise is kept for later.
  // `void` stops `act` from waiting for it.
  act(() => void (firstStart = result.current.start()))
  expect(audio.paused).toBe(true)
  await act(() => audio.play()) // before the learner has allowed the microphone
  grant.resolve()
  await act(async () => firstStart)
  // The sound came first, so granting the permission must no longer begin a recording.
  expect([microphone.isOpen, result.current.isRecording]).toEqual([false, false])
  expect(onClip).not.toHaveBeenCalled()

  await act(() => result.current.start())
  expect(result.current.isRecording).toBe(true)
  await act(() => audio.play())
  expect([microphone.isOpen, result.current.isRecording]).toEqual([false, false])
  // Unlike the cancelled start, a running recording that a sound interrupts is kept, and is
  // delivered exactly once.
  expect(onClip.mock.calls).toEqual([[result.current.clip]])
})

test('waits for a recording that is already ending when it is stopped again', async () => {
  connectMicrophone()
  const { result } = open()
  await act(() => result.current.start())
  // The second `stop` begins while the first is still ending. Its promise includes the first one,
  // so `onClip` must have been called by the time it resolves.
  await act(async () => {
    void result.current.stop()
    await result.current.stop()
    expect(onClip).toHaveBeenCalledOnce()
  })
})

test('discards the recording when the microphone is disconnected', async () => {
  const microphone = connectMicrophone()
  const { result } = open()
  await act(() => result.current.start())
  await act(async () => microphone.disconnect())
  // Errors while ending a recording get the general message. `refusalText` is used only when
  // starting fails.
  expect(onFailure.mock.calls).toEqual([['Không thu được âm thanh. Hãy thử lại!']])
  expect(result.current).toMatchObject({ isRecording: false, clip: null })
  expect(microphone.isOpen).toBe(false)
})

test('reports a refused microphone and an empty recording, and can record again afterwards', async () => {
  connectMicrophone({ isRefused: true })
  const { result } = open()
  await act(() => result.current.start())
  expect(onFailure.mock.calls).toEqual([['Refused']])
  expect(result.current.isRecording).toBe(false)
  // Replaces the refused microphone under the same mounted hook, which shows that a failure
  // doesn't block later recordings.
  const microphone = connectMicrophone()
  await act(() => result.current.start())
  expect(result.current.isRecording).toBe(true)
  microphone.heard = ''
  await act(() => result.current.stop())
  expect(onFailure).toHaveBeenLastCalledWith('Không thu được âm thanh. Hãy thử lại!')
  expect(result.current).toMatchObject({ isRecording: false, clip: null })
})
