import { onTestFinished, vi } from 'vitest'

const sounds: { refusal?: Error; players: Player[] } = { players: [] }

class Player extends EventTarget {
  volume = 1
  duration = Number.NaN
  currentTime = 0
  playbackRate = 1
  isSilenced = false
  play = () => (sounds.refusal ? Promise.reject(sounds.refusal) : Promise.resolve())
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
  report(event: string, fields: Partial<Player> = {}) {
    Object.assign(this, fields).dispatchEvent(new Event(event))
  }
}

/** The app plays several sounds with one `Audio` object. The test gets a separate player for each sound. */
function Audio(address?: string) {
  const startSound = (src?: string) => {
    player = new Player(src)
    if (src) sounds.players.push(player)
  }
  let player: Player
  startSound(address)
  return new Proxy({} as Player, {
    get(_, field: keyof Player) {
      const value = player[field]
      return typeof value === 'function' ? value.bind(player) : value
    },
    set(_, field: keyof Player, value) {
      if (field === 'src') startSound(value)
      else Object.assign(player, { [field]: value })
      return true
    },
  })
}
// Set for all tests, because the app reuses the players that an earlier test created.
Object.assign(window, { Audio })

class Utterance extends EventTarget {
  volume = 1
  rate = 1
  lang = ''
  constructor(readonly text: string) {
    super()
  }
}

/**
 * Returns the players and spoken texts of the running test, the newest last. The test dispatches
 * their events. With `refusal`, the browser refuses to play.
 */
export function listSounds(refusal?: 'NotAllowedError' | 'NotSupportedError') {
  sounds.refusal = refusal && new DOMException('Refused', refusal)
  const players: Player[] = (sounds.players = [])
  const spoken: Utterance[] = []
  const speechSynthesis = {
    speak(utterance: Utterance) {
      if (utterance.text) spoken.push(utterance)
    },
    cancel: vi.fn(),
  }
  vi.stubGlobal('speechSynthesis', speechSynthesis)
  vi.stubGlobal('SpeechSynthesisUtterance', Utterance)
  onTestFinished(() => void vi.unstubAllGlobals())
  return { players, spoken, speechSynthesis }
}
