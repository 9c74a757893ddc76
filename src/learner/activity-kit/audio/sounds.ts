import { playToEnd } from './playback'
import { takePlayer } from './players'

/** Plays a short sine tone, which fades in and out to avoid clicks. */
export function playTone(frequency = 800, duration = 200, volume = 0.3) {
  try {
    const context = new AudioContext()
    const oscillator = context.createOscillator()
    const gain = context.createGain()
    oscillator.connect(gain).connect(context.destination)
    oscillator.frequency.value = frequency

    const start = context.currentTime
    const end = start + duration / 1000
    gain.gain.setValueAtTime(0, start)
    gain.gain.linearRampToValueAtTime(volume, start + 0.01)
    gain.gain.exponentialRampToValueAtTime(0.01, end)

    const closeContext = () => {
      if (context.state !== 'closed') void context.close()
    }
    oscillator.addEventListener('ended', closeContext)
    setTimeout(closeContext, duration + 2000) // "ended" never fires if the browser blocks sounds
    oscillator.start(start)
    oscillator.stop(end)
  } catch {
    // Ignore errors, because games also work without sounds.
  }
}

function playTones(frequencies: number[], interval: number, duration: number) {
  for (const [i, frequency] of frequencies.entries()) {
    setTimeout(() => playTone(frequency, duration, 0.3), i * interval)
  }
}

export const playFlipSound = () => playTone(600, 150, 0.2)
export const playMatchSound = () => playTones([523, 659, 784], 100, 200)
export const playWrongSound = () => playTone(200, 300, 0.2)
export const playCompleteSound = () => playTones([523, 659, 784, 1047], 150, 400)
export const playClickSound = () => playTone(800, 100, 0.1)

/** Plays the sound for a correctly spoken sentence or word. */
export function playSuccessSound() {
  // The file itself is quiet, because iPhones ignore `volume`.
  const player = takePlayer('/audio/effect/success-sentence.wav')
  playToEnd(player).catch((error: unknown) => console.error('Error playing success audio:', error))
}
