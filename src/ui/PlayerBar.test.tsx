import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { createRef } from 'react'
import { expect, test, vi } from 'vitest'
import { PlayerBar } from './PlayerBar'

function open(props: Partial<Parameters<typeof PlayerBar>[0]>) {
  const ref = createRef<HTMLAudioElement>()
  const bar = (more = {}) => <PlayerBar ref={ref} src="/sound.ogg" {...props} {...more} />
  const { rerender } = render(bar())
  const audio = ref.current!
  Object.defineProperty(audio, 'duration', { value: 62 })
  fireEvent.durationChange(audio)
  return { audio, change: (more: object) => rerender(bar(more)) }
}

const position = () => screen.getByRole('slider', { name: 'Vị trí phát' })

test('buttons and arrow keys jump by the same steps, within the recording', async () => {
  const { audio } = open({ jumps: { back: 5, forward: 15 } })
  await userEvent.click(screen.getByRole('button', { name: 'Tiến 15 giây' }))
  await userEvent.keyboard('{ArrowRight}{ArrowLeft}')
  expect(audio.currentTime).toBe(25)
  await userEvent.click(screen.getByRole('button', { name: 'Lùi 5 giây' }))
  expect(position()).toHaveAttribute('aria-valuetext', '0:20 / 1:02')
  position().focus()
  await userEvent.keyboard('{ArrowRight>4/}')
  expect(audio.currentTime).toBe(62)
})

test('it follows the player, keeps the speed and reports a pause when the source changes', () => {
  const [onPause, onTimeUpdate] = [vi.fn(), vi.fn()]
  const { audio, change } = open({ onPause, onTimeUpdate, speed: 0.75 })
  fireEvent.play(audio)
  expect(screen.getByRole('button', { name: 'Tạm dừng' })).toBeVisible()
  audio.currentTime = 1.5
  fireEvent.timeUpdate(audio)
  expect(onTimeUpdate.mock.calls).toEqual([[1.5]])
  expect([audio.playbackRate, audio.defaultPlaybackRate]).toEqual([0.75, 0.75])

  fireEvent.emptied(audio)
  expect(onPause).toHaveBeenCalledTimes(1)
  change({ src: '' })
  expect(screen.getByRole('button', { name: 'Phát' })).toBeDisabled()
  expect(position()).toBeDisabled()
})
