import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createAdaptorServer, getRequestListener } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { WebSocketServer } from 'ws'
import { demoAccounts } from './accounts/accounts'
import { createApp } from './app'
import { serveUnder } from './hosts'
import { reached } from './http'
import { openStore } from './store'

/**
 * Serves the API and the client on one address. In development the client comes from the build tool's
 * own server, which reloads what changes.
 */
const isDevelopment = process.argv.includes('--dev')
const port = Number(process.env.PORT || (isDevelopment ? 3001 : 3000))
const dist = process.env.DIST || 'dist'
const password = process.env.DEMO_PASSWORD || 'password'
const hosts = (process.env.HOSTS ?? '')
  .toLowerCase()
  .split(/[\s,]+/)
  .filter(Boolean)
// A server keeps its records in memory, so two of them must not share a file.
const database = isDevelopment ? '.local/development.sqlite' : '.local/data.sqlite'
const store = openStore(process.env.DATABASE || database)
const app = createApp(store, password)

function serveClient() {
  const site = new Hono()
  site.use(compress())
  site.use('/assets/*', async (c, next) => {
    await next()
    if (c.res.ok) c.header('Cache-Control', 'public, max-age=31536000, immutable')
  })
  site.route('/', app)
  site.use(serveStatic({ root: dist, precompressed: true }))
  // A missing file must not be answered with the host page: the worker would store it in the file's place.
  site.get('/:folder{assets|images|audio}/*', (c) => c.text('Not found', 404))
  site.get('/:file{[^/]+\\.[a-z0-9]+}', (c) => c.text('Not found', 404))
  site.get('*', serveStatic({ path: `${dist}/index.html` }))
  return getRequestListener(site.fetch)
}

const server = createServer()
// Lets endpoints upgrade to WebSockets, beside those of the build tool.
createAdaptorServer({
  fetch: app.fetch,
  websocket: { server: new WebSocketServer({ noServer: true }) },
  createServer: () => server,
})

if (isDevelopment) {
  const { createServer: createVite } = await import('vite')
  const vite = await createVite({
    server: { middlewareMode: true, hmr: { server }, allowedHosts: hosts },
  })
  const api = getRequestListener(app.fetch)
  const isApi = /^\/(api|scoring|storage|local)\//
  serveUnder(hosts, server, (request, response) => {
    if (isApi.test(request.url ?? '')) void api(request, response)
    else vite.middlewares(request, response)
  })
} else {
  serveUnder(hosts, server, serveClient())
}

server.on('error', (error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error
  console.error(`Port ${port} is taken. Choose another one, such as PORT=${port + 10} npm start`)
  process.exit(1)
})
server.listen(port, '127.0.0.1', () => {
  // Port 0 stands for any that is free.
  const { port: taken } = server.address() as AddressInfo
  reached.at = `http://localhost:${taken}`
  console.log(`
  ${reached.at}

${demoAccounts.map((email) => `  ${email.padEnd(22)}${password}`).join('\n')}
`)
})

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => {
    store.close()
    process.exit()
  })
}
