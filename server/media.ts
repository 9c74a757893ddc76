import { randomUUID } from 'node:crypto'
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join, resolve, sep } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { cors } from 'hono/cors'
import { type Feature, type Request, notFound } from './http'

/** Sounds and pictures of the first records come with the project; what people upload lies beside the data. */
const shipped = 'server/media'
const uploads = '.local/uploads'

/** The ending decides as what a file is served, and an upload must never open as a page of this address. */
const mediaEnding = /\.(avif|gif|jpe?g|png|webp|aac|m4a|mp3|mp4|oga|ogg|wav|weba|webm)$/i

/** Keeps an uploaded file and returns its stored path. */
export async function keepFile(file: File, folder: string): Promise<string> {
  const name = `${folder}/${randomUUID()}${mediaEnding.exec(file.name)?.[0] ?? ''}`
  mkdirSync(join(uploads, folder), { recursive: true })
  writeFileSync(join(uploads, name), Buffer.from(await file.arrayBuffer()))
  return `uploads/${name}`
}

const dataUrl = /^data:(?:image|audio)\/(\w+)\b[^,]*;base64,(.*)$/s

/** Keeps the file that a data URL holds, and returns its stored path; any other value stays as it is. */
export async function keepDataUrl<Value>(value: Value, folder: string): Promise<Value | string> {
  const [, type, content] = dataUrl.exec(String(value)) ?? []
  if (!type || content === undefined) return value
  const ending = type === 'mpeg' ? 'mp3' : type
  return keepFile(new File([Buffer.from(content, 'base64')], `sent.${ending}`), folder)
}

/** Where a kept file lies; a path that leads out of the folder names none. */
function keptFile(path: string) {
  const file = resolve(uploads, '..', path)
  return file.startsWith(resolve(uploads) + sep) ? file : undefined
}

export function keptBytes(path: string) {
  const file = keptFile(path)
  if (!file) throw notFound()
  return new Uint8Array(readFileSync(file))
}

export function discardFile(path: string) {
  const file = keptFile(path)
  if (file) rmSync(file, { force: true })
}

/** The full address of a stored path, for pages that use it as it comes. */
export const fileAddress = (c: Request, path: string | null | undefined) =>
  path ? new URL(path.startsWith('http') ? path : `/storage/${path}`, c.req.url).href : null

/** The stored path back from such an address; one from elsewhere stays as it is. */
export const storedPath = (c: Request, address: string) =>
  address.replace(new URL('/storage/', c.req.url).href, '')

type Rewrite = (path: string, c: unknown) => string
const withoutBase = (path: string) => path.replace(/^(\/api)?\/storage\//, '/')
const uploaded = (path: string) => path.replace(/^\/?uploads\//, '/')
const askedFor = (c: unknown) => `/${(c as Request).req.query('path') ?? ''}`

export const media: Feature = {
  name: 'media',
  routes({ open, site }) {
    mkdirSync(uploads, { recursive: true })
    // Refuses every path that leads out of its folder, and answers range requests.
    const serve = (root: string, rewriteRequestPath: Rewrite) =>
      serveStatic({
        root,
        rewriteRequestPath,
        onFound(path, c) {
          // The server's own table of types lacks them.
          const [sound] = /(?<=\.)(ogg|wav)$/.exec(path) ?? []
          if (sound) c.header('Content-Type', `audio/${sound}`)
        },
      })

    // The first recordings were Ogg once, and older databases still name them so.
    const serveShipped = (rewrite: Rewrite) =>
      serve(shipped, (path, c) => rewrite(path, c).replace(/\.ogg$/, '.mp3'))

    // Some pages ask for stored pictures below the API's own address.
    for (const routes of [site, open]) {
      routes.use(
        '/storage/uploads/*',
        serve(uploads, (path) => uploaded(withoutBase(path))),
      )
      routes.use('/storage/*', serveShipped(withoutBase))
      routes.get('/storage/*', (c) => c.text('Not found', 404))
    }

    open.use('/audio', cors())
    open.get(
      '/audio',
      serve(uploads, (_, c) => uploaded(askedFor(c))),
    )
    open.get(
      '/audio',
      serveShipped((_, c) => askedFor(c)),
    )
    open.get('/audio', (c) => c.text('Not found', 404))
    open.get(
      '/audio/effect/*',
      serveShipped((path) => path.replace(/^\/api/, '')),
    )
  },
}
