import type { IncomingMessage, RequestListener, Server } from 'node:http'

const ownNames = ['localhost', '127.0.0.1', '[::1]']

/**
 * Serves only requests whose `Host` header is one of this machine's own names or one of `extraNames`. Otherwise, a
 * foreign website could point its domain name to this machine and read the responses.
 */
export function serveAllowedHosts(extraNames: string[], server: Server, serve: RequestListener) {
  const allowedNames = new Set([...ownNames, ...extraNames])
  const isAllowed = ({ headers }: IncomingMessage) =>
    allowedNames.has((headers.host ?? '').toLowerCase().replace(/:\d*$/, ''))

  server.on('request', (request, response) => {
    if (isAllowed(request)) return serve(request, response)
    response.writeHead(403, { 'Content-Type': 'text/plain' })
    response.end('This server answers as localhost. Other names have to stand in HOSTS.')
  })
  // Check WebSocket requests before any other listener accepts them.
  server.prependListener('upgrade', (request, socket) => {
    if (!isAllowed(request)) socket.destroy()
  })
}
