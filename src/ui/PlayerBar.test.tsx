import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createRef } from 'react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { PlayerBar } from './PlayerBar'
import { toast } from './toast'

function renderPlayer(props: Partial<Parameters<typeof PlayerBar>[0]>) {
  const ref = createRef<HTMLAudioElement>()
  const createBar = (more = {}) => <PlayerBar ref={ref} src="/sound.ogg" {...props} {...more} />
  const { rerender } = render(createBar())
  const audio = ref.current!
  Object.defineProperty(audio, 'duration', { value: 62 })
  fireEvent.durationChange(audio)
  return { audio, rerenderWith: (more: object) => rerender(createBar(more)) }
}

const getPositionSlider = () => screen.getByRole('slider', { name: 'Vị trí phát' })

test('jumps by the same number of seconds with buttons and arrow keys, but not past the end', async () => {
  const { audio } = renderPlayer({ jumps: { back: 5, forward: 15 } })
  await userEvent.click(screen.getByRole('button', { name: 'Tiến 15 giây' }))
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}')
  expect(audio.currentTime).toBe(25)
  await userEvent.click(screen.getByRole('button', { name: 'Lùi 5 giây' }))
  expect(getPositionSlider()).toHaveAttribute('aria-valuetext', '0:20 / 1:02')
  getPositionSlider().focus()
  await userEvent.keyboard('{ArrowRight>4/}')
  expect(audio.currentTime).toBe(62)
})

test('shows the playback position, sets the speed and calls onPause when the source changes', () => {
  const [onPause, onTimeUpdate] = [vi.fn(), vi.fn()]
  const { audio, rerenderWith } = renderPlayer({ onPause, onTimeUpdate, speed: 0.75 })
  fireEvent.play(audio)
  expect(screen.getByRole('button', { name: 'Tạm dừng' })).toBeVisible()
  audio.currentTime = 1.5
  fireEvent.timeUpdate(audio)
  expect(onTimeUpdate.mock.calls).toEqual([[1.5]])
  expect([audio.playbackRate, audio.defaultPlaybackRate]).toEqual([0.75, 0.75])
  audio.currentTime = 64
  fireEvent.timeUpdate(audio)
  expect(getPositionSlider()).toHaveAttribute('aria-valuetext', '1:04 / 1:04')

  fireEvent.emptied(audio)
  expect(onPause).toHaveBeenCalledTimes(1)
  rerenderWith({ src: '' })
  expect(screen.getByRole('button', { name: 'Phát' })).toBeDisabled()
  expect(getPositionSlider()).toBeDisabled()
})

test('mutes the sound on devices that ignore the volume', async () => {
  const { audio } = renderPlayer({})
  Object.defineProperty(audio, 'volume', { get: () => 1, set: () => {} })
  await userEvent.click(screen.getByRole('button', { name: 'Tắt tiếng' }))
  expect(audio.muted).toBe(true)
  await userEvent.click(screen.getByRole('button', { name: 'Bật tiếng' }))
  expect(audio.muted).toBe(false)
})

test('shows an error when a recording fails to load, and loads it again on the next press', async () => {
  vi.spyOn(toast, 'error').mockImplementation(() => {})
  const { audio } = renderPlayer({})
  fireEvent.error(audio) // no error before the user presses play
  expect(toast.error).not.toHaveBeenCalled()
  await act(() => audio.play())
  fireEvent.error(audio)
  expect(toast.error).toHaveBeenCalledWith('Không tải được âm thanh. Hãy thử lại!')

  audio.currentTime = 30
  Object.defineProperty(audio, 'error', { value: { code: 2 } })
  const load = vi.spyOn(audio, 'load').mockImplementation(() => (audio.currentTime = 0))
  await userEvent.dblClick(screen.getByRole('button', { name: 'Phát' }))
  expect(load).toHaveBeenCalled()
  expect([audio.currentTime, audio.paused]).toEqual([30, false])
})

test('returns to the start of a part that ends after the recording', () => {
  const { audio } = renderPlayer({ part: { from: 60, to: 70 } })
  audio.currentTime = 62
  fireEvent.ended(audio)
  expect(audio.currentTime).toBe(60)
})

test('plays a part of less than half a second to its end', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { audio } = renderPlayer({ part: { from: 1, to: 1.3 } })
  fireEvent.timeUpdate(audio) // the browser has moved to the start of the part
  vi.advanceTimersByTime(200)
  await audio.play()
  vi.advanceTimersByTime(200)
  expect(audio.paused).toBe(false)
  audio.currentTime = 1.2
  fireEvent.timeUpdate(audio)
  vi.advanceTimersByTime(100)
  expect([audio.paused, audio.currentTime]).toEqual([true, 1])
})
