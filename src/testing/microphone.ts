import { onTestFinished, vi } from 'vitest'

interface Options {
  /** MIME types in which the browser can record. */
  types?: string[]
  /** Resolves when the learner has decided whether to allow the microphone. */
  grant?: Promise<void>
  isRefused?: boolean
}

/** Gives the running test a microphone. The test sets its volume and what it records. */
export function connectMicrophone({
  types = ['audio/mp4'],
  grant,
  isRefused = false,
}: Options = {}) {
  const microphone = {
    level: 0,
    heard: 'sound',
    isOpen: false,
    timesOpened: 0,
    openMeters: 0,
    disconnect: () => {},
  }

  class Recorder extends EventTarget {
    static isTypeSupported = (type: string) => types.includes(type)
    state = 'inactive'
    mimeType: string
    constructor(_: unknown, { mimeType = types[0]! } = {}) {
      super()
      this.mimeType = mimeType
    }
    start() {
      this.state = 'recording'
      microphone.disconnect = () => this.stop()
    }
    stop() {
      this.state = 'inactive'
      queueMicrotask(() => {
        const data = new Blob([microphone.heard], { type: this.mimeType })
        this.mimeType = '' // as in Firefox
        this.dispatchEvent(Object.assign(new Event('dataavailable'), { data }))
        this.dispatchEvent(new Event('stop'))
      })
    }
  }
  class Meter {
    frequencyBinCount = 1024
    constructor() {
      microphone.openMeters += 1
    }
    createAnalyser = () => this
    createMediaStreamSource = () => ({ connect: () => {} })
    getByteFrequencyData = (bins: Uint8Array) => bins.fill(microphone.level)
    close = () => {
      microphone.openMeters -= 1
      return Promise.resolve()
    }
  }
  const getUserMedia = async () => {
    await grant
    if (isRefused) throw new DOMException('Permission denied', 'NotAllowedError')
    microphone.isOpen = true
    microphone.timesOpened += 1
    const track = { stop: () => (microphone.isOpen = false) }
    return { getTracks: () => [track] }
  }

  vi.stubGlobal('MediaRecorder', Recorder)
  vi.stubGlobal('AudioContext', Meter)
  Object.assign(navigator, { mediaDevices: { getUserMedia } })
  onTestFinished(() => {
    vi.unstubAllGlobals()
    Reflect.deleteProperty(navigator, 'mediaDevices')
  })
  return microphone
}
