/*
 * Checks how sounds share reusable players. One test stubs `Audio` with a class that refuses to
 * play until a press has unlocked it, and the other aborts a sound before its `play()` promise
 * rejects.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { stubSounds } from '@/testing/sound'
import { audioCache } from './audioCache'
import { playToEnd } from './playback'
import { takePlayer } from './players'
import { playSuccessSound } from './sounds'

test('plays sounds automatically after the first press in Safari', async () => {
  let isPressed = false
  const heard: string[] = []
  /** Refuses to play until the player was loaded or played during a press. */
  class SafariPlayer extends EventTarget {
    src = ''
    isUnlocked = false
    load() {
      this.isUnlocked ||= isPressed
    }
    async play() {
      this.load()
      if (!this.isUnlocked) throw new DOMException('Refused', 'NotAllowedError')
      // A URL without `=` stays whole, so the success effect is listed by its full path.
      heard.push(this.src.split('=').at(-1)!)
      setTimeout(() => this.dispatchEvent(new Event('ended')))
    }
    pause() {}
    removeAttribute() {}
  }
  vi.stubGlobal('Audio', SafariPlayer)
  onTestFinished(() => void vi.unstubAllGlobals())

  await audioCache.playAudio('too-early')
  isPressed = true
  document.body.click()
  isPressed = false
  await audioCache.playAudio('first')
  // Not awaited, so 'second' can start while the effect still holds one of the two unlocked
  // players.
  playSuccessSound()
  await audioCache.playAudio('second')
  await audioCache.playAudio('third')
  expect(heard).toEqual(['first', '/audio/effect/success-sentence.wav', 'second', 'third'])
})

test('releases the player once when a sound is stopped before the browser refuses to play it', async () => {
  stubSounds('NotAllowedError')
  const leaving = new AbortController()
  const sound = playToEnd(new Audio('/refused.mp3'), leaving)
  leaving.abort()
  await sound
  // A second release would put the same player in the pool twice, and both calls would return it.
  expect(takePlayer('/line.mp3')).not.toBe(takePlayer('/effect.mp3'))
})
