import { onTestFinished, vi } from 'vitest'

class FakeSocket extends EventTarget {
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
 * Replaces `WebSocket` for the running test, and returns a list to which each opened socket is
 * added. The test sends messages with `receive`.
 */
export function stubSockets(): FakeSocket[] {
  const sockets: FakeSocket[] = []
  vi.stubGlobal(
    'WebSocket',
    class extends FakeSocket {
      constructor(url: string) {
        super(url)
        sockets.push(this)
      }
    },
  )
  onTestFinished(() => void vi.unstubAllGlobals())
  return sockets
}
