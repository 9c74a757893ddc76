/*
 * Checks that each tone opens its own audio context on time and closes it when its oscillator
 * ends, and that a missing `AudioContext` causes no exception.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { playCompleteSound, playTone } from './sounds'

test('opens an audio context for each tone and closes it afterwards', () => {
  vi.useFakeTimers({ now: 0 })
  const outputs: Output[] = []
  /** Replaces the audio context and both nodes of a tone. */
  class Output extends EventTarget {
    state = 'running'
    currentTime = 0
    begin = Date.now()
    frequency = { value: 0 }
    gain = {
      setValueAtTime() {},
      linearRampToValueAtTime() {},
      exponentialRampToValueAtTime() {},
    }
    /**
     * `push` returns the new length, so this records the context and returns it as its own
     * oscillator.
     */
    createOscillator = () => outputs[outputs.push(this) - 1]
    createGain = () => this
    connect = () => this
    start() {}
    stop = (end: number) => setTimeout(() => this.dispatchEvent(new Event('ended')), end * 1000)
    close = () => (this.state = `closed after ${Date.now() - this.begin}`)
  }
  vi.stubGlobal('AudioContext', Output)
  onTestFinished(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })

  playTone()
  playCompleteSound()
  // The last tone starts at 3 * 150 = 450 and lasts 400, so it closes at 850. Going past 2200
  // would run the first tone's fallback timer, which would overwrite its state.
  vi.advanceTimersByTime(850)
  expect(outputs.map(({ frequency, begin, state }) => [frequency.value, begin, state])).toEqual([
    [800, 0, 'closed after 200'],
    [523, 0, 'closed after 400'],
    [659, 150, 'closed after 400'],
    [784, 300, 'closed after 400'],
    [1047, 450, 'closed after 400'],
  ])
})

test('does not throw if the browser has no audio context', () => {
  vi.stubGlobal('AudioContext', undefined)
  onTestFinished(() => void vi.unstubAllGlobals())
  expect(playTone).not.toThrow()
})
