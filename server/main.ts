import { once } from 'node:events'
import { createServer } from 'node:http'
import { type AddressInfo, createServer as createTcpServer } from 'node:net'
import { createAdaptorServer, getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { WebSocketServer } from 'ws'
import { demoAccounts } from './accounts/accounts'
import { createApp } from './app'
import { serveAllowedHosts } from './hosts'
import { ownAddress } from './http'
import { openStore } from './store'

/**
 * With `--dev`, the build tool serves the client and reloads changed code. Without it, this server serves the built
 * client. In both cases, the API and the client have the same origin.
 */
const isDevelopment = process.argv.includes('--dev')
const defaultPort = isDevelopment ? 3001 : 3000
const chosenPort = Number(process.env.PORT || defaultPort)
const dist = process.env.DIST || 'dist'
const password = process.env.DEMO_PASSWORD || 'password'
const hosts = (process.env.HOSTS ?? '')
  .toLowerCase()
  .split(/[\s,]+/)
  .filter(Boolean)

const server = createServer()
const buildTool = isDevelopment ? await import('vite') : undefined
const vite = await buildTool?.createServer({
  server: { middlewareMode: true, hmr: { server }, allowedHosts: hosts },
})

function exitIfTaken(error: NodeJS.ErrnoException) {
  if (error.code !== 'EADDRINUSE') return
  const command = `PORT=${chosenPort + 10} npm ${isDevelopment ? 'run dev' : 'start'}`
  console.error(`Port ${chosenPort} is taken. Choose another one, such as ${command}`)
  process.exit(1)
}
server.listen(chosenPort, '127.0.0.1')
await once(server, 'listening').catch((error) => {
  exitIfTaken(error)
  throw error
})
// If `chosenPort` is 0, the system has chosen a free port.
const { port } = server.address() as AddressInfo
ownAddress.url = `http://localhost:${port}`

// Browsers first look for localhost at its IPv6 address. Without this second listener, they could find another program
// there. Any error but a taken port means that this machine has no IPv6.
const ipv6Server = createTcpServer({ allowHalfOpen: true, noDelay: true }, (socket) =>
  server.emit('connection', socket),
)
await once(ipv6Server.listen(port, '::1'), 'listening').catch(exitIfTaken)

// Each server keeps all records in memory, so two running servers must not share a database file. By default, each port
// has its own file. Open the file only now: if the port had been taken, another server would be using the file.
const name = isDevelopment ? 'development' : 'data'
const database = port === defaultPort ? name : `${name}-${port}`
const store = openStore(process.env.DATABASE || `.local/${database}.sqlite`)
const api = createApp(store, password)

function createClientListener() {
  const site = new Hono()
  site.use(compress())
  site.use('/assets/*', async (c, next) => {
    await next()
    if (c.res.ok) c.header('Cache-Control', 'public, max-age=31536000, immutable')
  })
  site.route('/', api)
  site.use(serveStatic({ root: dist, precompressed: true }))
  // Don't respond to a missing file with the HTML page: the service worker would cache the page as that file.
  site.get('/:folder{assets|images|audio}/*', (c) => c.text('Not found', 404))
  site.get('/:file{[^/]+\\.[a-z0-9]+}', (c) => c.text('Not found', 404))
  site.get('*', serveStatic({ path: `${dist}/index.html` }))
  return getRequestListener(site.fetch)
}

// Let endpoints use WebSockets. In development, the build tool uses the same server for its own WebSocket.
createAdaptorServer({
  fetch: api.fetch,
  websocket: { server: new WebSocketServer({ noServer: true }) },
  createServer: () => server,
})

if (vite) {
  const apiListener = getRequestListener(api.fetch)
  const isApi = /^\/(api|scoring|storage|local)\//
  serveAllowedHosts(hosts, server, (request, response) => {
    if (isApi.test(request.url ?? '')) void apiListener(request, response)
    else vite.middlewares(request, response)
  })
} else {
  serveAllowedHosts(hosts, server, createClientListener())
}

console.log(`
  ${ownAddress.url}

${demoAccounts.map((email) => `  ${email.padEnd(22)}${password}`).join('\n')}
`)

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    store.close()
    process.exit()
  })
}
