import type { IncomingMessage, RequestListener, Server } from 'node:http'

const ownNames = ['localhost', '127.0.0.1', '[::1]']

/**
 * Serves requests for this machine under its own names and `names`, and refuses all others: a foreign page
 * whose name is made to point here would count as a page of this server.
 */
export function serveUnder(names: string[], server: Server, serve: RequestListener) {
  const known = new Set([...ownNames, ...names])
  const isKnown = ({ headers }: IncomingMessage) =>
    known.has((headers.host ?? '').toLowerCase().replace(/:\d*$/, ''))

  server.on('request', (request, response) => {
    if (isKnown(request)) return serve(request, response)
    response.writeHead(403, { 'Content-Type': 'text/plain' })
    response.end('This server answers as localhost. Other names have to stand in HOSTS.')
  })
  // Before whoever else waits for sockets.
  server.prependListener('upgrade', (request, socket) => {
    if (!isKnown(request)) socket.destroy()
  })
}
