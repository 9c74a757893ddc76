import { onTestFinished, vi } from 'vitest'

/** The players that the running test has created. */
let players: FakePlayer[] = []
/** The error with which `play` fails, if the test simulates a browser that refuses to play. */
let playRefusal: Error | undefined

class FakePlayer extends EventTarget {
  volume = 1
  duration = Number.NaN
  currentTime = 0
  playbackRate = 1
  isSilenced = false
  play = () => (playRefusal ? Promise.reject(playRefusal) : Promise.resolve())
  pause = vi.fn()
  constructor(readonly src = '') {
    super()
  }
  removeAttribute() {
    this.isSilenced = true
  }
  load() {
    this.dispatchEvent(new Event('emptied'))
  }
  /** Sets fields of the player and dispatches an event, as a browser does. */
  report(event: string, fields: Partial<FakePlayer> = {}) {
    Object.assign(this, fields).dispatchEvent(new Event(event))
  }
}

/** The app plays several sounds with one `Audio` object. The test gets a separate player for each sound. */
function FakeAudio(address?: string) {
  let currentPlayer: FakePlayer
  const addPlayerForSound = (src?: string) => {
    currentPlayer = new FakePlayer(src)
    if (src) players.push(currentPlayer)
  }
  addPlayerForSound(address)
  return new Proxy({} as FakePlayer, {
    get(_, field: keyof FakePlayer) {
      const value = currentPlayer[field]
      return typeof value === 'function' ? value.bind(currentPlayer) : value
    },
    set(_, field: keyof FakePlayer, value) {
      const isNewSound = field === 'src'
      if (isNewSound) addPlayerForSound(value)
      else Object.assign(currentPlayer, { [field]: value })
      return true
    },
  })
}
// Replace `Audio` for all tests and not only in `stubSounds`, because the app reuses players that
// it has created in an earlier test.
Object.assign(window, { Audio: FakeAudio })

class FakeUtterance extends EventTarget {
  volume = 1
  rate = 1
  lang = ''
  constructor(readonly text: string) {
    super()
  }
}

/**
 * Replaces speech output for the running test, and returns lists to which each player and each
 * spoken text is added. The test dispatches their events. With `refusal`, the browser refuses to
 * play.
 */
export function stubSounds(refusal?: 'NotAllowedError' | 'NotSupportedError') {
  playRefusal = refusal && new DOMException('Refused', refusal)
  players = []
  const spoken: FakeUtterance[] = []
  const speechSynthesis = {
    speak(utterance: FakeUtterance) {
      if (utterance.text) spoken.push(utterance) // an empty text only unlocks the sound
    },
    cancel: vi.fn(),
    getVoices: () => ['Linh', 'Albert', 'Samantha'].map((name) => ({ name })), // an iPhone in Vietnamese
  }
  vi.stubGlobal('speechSynthesis', speechSynthesis)
  vi.stubGlobal('SpeechSynthesisUtterance', FakeUtterance)
  onTestFinished(() => void vi.unstubAllGlobals())
  return { players, spoken, speechSynthesis }
}
