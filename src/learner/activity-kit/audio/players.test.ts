import { expect, onTestFinished, test, vi } from 'vitest'
import { listSounds } from '@/testing/sound'
import { audioCache } from './audioCache'
import { playToEnd } from './playback'
import { takePlayer } from './players'
import { playSuccessSound } from './sounds'

test('one press lets all sounds after it begin by themselves, as Safari wants it', async () => {
  let isPressed = false
  const heard: string[] = []
  /** Refused until it has been loaded or played within a press. */
  class SafariPlayer extends EventTarget {
    src = ''
    isUnlocked = false
    load() {
      this.isUnlocked ||= isPressed
    }
    async play() {
      this.load()
      if (!this.isUnlocked) throw new DOMException('Refused', 'NotAllowedError')
      heard.push(this.src.split('=').at(-1)!)
      setTimeout(() => this.dispatchEvent(new Event('ended')))
    }
    pause() {}
    removeAttribute() {}
  }
  vi.stubGlobal('Audio', SafariPlayer)
  onTestFinished(() => void vi.unstubAllGlobals())
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})

  await audioCache.playAudio('too-early')
  isPressed = true
  document.body.click()
  isPressed = false
  await audioCache.playAudio('first')
  playSuccessSound()
  await audioCache.playAudio('second')
  await audioCache.playAudio('third')
  expect(heard).toEqual(['first', '/audio/effect/success-sentence.wav', 'second', 'third'])
})

test('a sound that is ended before the browser refuses it leaves its player to one other', async () => {
  listSounds('NotAllowedError')
  const leaving = new AbortController()
  const sound = playToEnd(new Audio('/refused.mp3'), leaving)
  leaving.abort()
  await sound
  expect(takePlayer('/line.mp3')).not.toBe(takePlayer('/effect.mp3'))
})
