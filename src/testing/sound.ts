import { onTestFinished, vi } from 'vitest'

const sounds: { refusal?: Error } = {}

class Player extends EventTarget {
  volume = 1
  duration = Number.NaN
  currentTime = 0
  playbackRate = 1
  isSilenced = false
  play = () => (sounds.refusal ? Promise.reject(sounds.refusal) : Promise.resolve())
  pause = vi.fn()
  constructor(readonly src: string) {
    super()
  }
  removeAttribute() {
    this.isSilenced = true
  }
  load() {
    this.dispatchEvent(new Event('emptied'))
  }
  /** Reports what a browser's player would. */
  report(event: string, fields: Partial<Player> = {}) {
    Object.assign(this, fields).dispatchEvent(new Event(event))
  }
}

class Utterance extends EventTarget {
  volume = 1
  rate = 1
  lang = ''
  constructor(readonly text: string) {
    super()
  }
}

/**
 * The players and spoken texts of the running test, the newest last. The test says how they go on, or
 * for what reason the browser refuses to play.
 */
export function listSounds(refusal?: 'NotAllowedError' | 'NotSupportedError') {
  sounds.refusal = refusal && new DOMException('Refused', refusal)
  const players: Player[] = []
  const spoken: Utterance[] = []
  const speechSynthesis = {
    speak: (utterance: Utterance) => void spoken.push(utterance),
    cancel: vi.fn(),
  }
  vi.stubGlobal(
    'Audio',
    class extends Player {
      constructor(src: string) {
        super(src)
        players.push(this)
      }
    },
  )
  vi.stubGlobal('speechSynthesis', speechSynthesis)
  vi.stubGlobal('SpeechSynthesisUtterance', Utterance)
  onTestFinished(() => void vi.unstubAllGlobals())
  return { players, spoken, speechSynthesis }
}
