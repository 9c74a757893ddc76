import { accessTokenKey } from '@/api/client'
import { stored } from '@/api/stored'
import type { UnreadCountSource } from './signal'

const address = '/local/unread-count'
const notSignedIn = 4401

/**
 * Receives the count through a WebSocket of the local server, which replaces the cloud's document
 * store.
 */
export const localCountSource: UnreadCountSource = {
  follow(_, onCount, onFailure) {
    let socket: WebSocket
    let retry: ReturnType<typeof setTimeout>
    const connect = () => {
      socket = new WebSocket(window.location.origin.replace('http', 'ws') + address)
      socket.onopen = () => socket.send(stored.get(accessTokenKey) ?? '')
      socket.onmessage = ({ data }) => onCount(Number(data))
      socket.onclose = ({ code }) => {
        if (code === notSignedIn) onFailure(new Error('The local server does not know this user.'))
        else retry = setTimeout(connect, 3000)
      }
    }
    connect()
    return Promise.resolve(() => {
      clearTimeout(retry)
      socket.onclose = null
      socket.close()
    })
  },

  async clear() {
    const headers = { Authorization: `Bearer ${stored.get(accessTokenKey)}` }
    const response = await fetch(address, { method: 'DELETE', headers })
    if (!response.ok) throw new Error(`The local server answered ${response.status}.`)
  },
}
