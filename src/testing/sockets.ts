import { onTestFinished, vi } from 'vitest'

class Socket extends EventTarget {
  isClosed = false
  constructor(readonly url: string) {
    super()
  }
  close() {
    this.isClosed = true
  }
  receive(message: unknown) {
    const data = typeof message === 'string' ? message : JSON.stringify(message)
    this.dispatchEvent(new MessageEvent('message', { data }))
  }
}

/**
 * Returns the sockets that the running test opens, the newest last. The test sends messages with
 * `receive`.
 */
export function listSockets(): Socket[] {
  const sockets: Socket[] = []
  vi.stubGlobal(
    'WebSocket',
    class extends Socket {
      constructor(url: string) {
        super(url)
        sockets.push(this)
      }
    },
  )
  onTestFinished(() => void vi.unstubAllGlobals())
  return sockets
}
