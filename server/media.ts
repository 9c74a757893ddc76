import { randomUUID } from 'node:crypto'
import { chmodSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { extname, join, resolve, sep } from 'node:path'
import { serveStatic } from '@hono/node-server/serve-static'
import { cors } from 'hono/cors'
import { type Feature, type Context, notFound } from './http'

/** The recordings and pictures of the initial data. Uploaded files are in `uploads`. */
const bundled = 'server/media'
const uploads = '.local/uploads'

/** Uploaded files keep only these extensions: with ".html", a browser would run the file as a page of this site. */
const mediaExtension = /\.(avif|gif|jpe?g|png|svg|webp|aac|m4a|mp3|mp4|oga|ogg|wav|weba|webm)$/i

/** The content types that `serveStatic` doesn't know. Safari plays no sound without its type. */
const missingTypes: Record<string, string> = {
  '.m4a': 'audio/mp4',
  '.ogg': 'audio/ogg',
  '.wav': 'audio/wav',
}

function hideFromOtherUsers(folder: string) {
  try {
    chmodSync(folder, 0o700)
  } catch (error) {
    // Another user can own the folder, such as after a start with `sudo`.
    console.warn(`Other users of this machine may be able to read ${folder}:`, error)
  }
}

/** Stores an uploaded file and returns its path. */
export async function storeFile(file: File, folder: string): Promise<string> {
  const name = `${folder}/${randomUUID()}${mediaExtension.exec(file.name)?.[0] ?? ''}`
  mkdirSync(join(uploads, folder), { recursive: true })
  writeFileSync(join(uploads, name), Buffer.from(await file.arrayBuffer()))
  return `uploads/${name}`
}

const dataUrl = /^data:(?:image|audio)\/(\w+)\b[^,]*;base64,(.*)$/s

/** Stores the file that a data URL contains, and returns its path. Returns any other value unchanged. */
export async function storeDataUrl<Value>(value: Value, folder: string): Promise<Value | string> {
  const [, type, content] = dataUrl.exec(String(value)) ?? []
  if (!type || content === undefined) return value
  const extension = type === 'mpeg' ? 'mp3' : type
  return storeFile(new File([Buffer.from(content, 'base64')], `sent.${extension}`), folder)
}

/** Returns the location of an uploaded file, or undefined if the path leads out of the uploads folder. */
function uploadLocation(path: string) {
  const file = resolve(uploads, '..', path)
  return file.startsWith(resolve(uploads) + sep) ? file : undefined
}

export function readUpload(path: string) {
  const file = uploadLocation(path)
  if (!file) throw notFound()
  return new Uint8Array(readFileSync(file))
}

export function deleteUpload(path: string) {
  const file = uploadLocation(path)
  if (file) rmSync(file, { force: true })
}

/** Returns the full URL of a stored file, for pages that don't build the URL themselves. */
export const fileUrl = (c: Context, path: string | null | undefined) =>
  path ? new URL(path.startsWith('http') ? path : `/storage/${path}`, c.req.url).href : null

/** Turns a URL from `fileUrl` back into the stored path. Returns any other URL unchanged. */
export const pathFromUrl = (c: Context, address: string) =>
  address.replace(new URL('/storage/', c.req.url).href, '')

type Rewrite = (path: string, c: unknown) => string
const removeStoragePrefix = (path: string) => path.replace(/^(\/api)?\/storage\//, '/')
const removeUploadsPrefix = (path: string) => path.replace(/^\/?uploads\//, '/')
const requestedPath = (c: unknown) => `/${(c as Context).req.query('path') ?? ''}`

export const media: Feature = {
  name: 'media',
  routes({ open, site }) {
    mkdirSync(uploads, { recursive: true })
    hideFromOtherUsers(uploads)
    // Paths can come from anybody: `serveStatic` refuses those that lead out of the folder.
    const serve = (root: string, rewriteRequestPath: Rewrite) =>
      serveStatic({
        root,
        rewriteRequestPath,
        onFound(path, c) {
          const extension = extname(path).toLowerCase()
          const type = missingTypes[extension]
          if (type) c.header('Content-Type', type)
          // Somebody could open the picture as a page, which would run its scripts.
          if (extension === '.svg') c.header('Content-Security-Policy', 'sandbox')
        },
      })

    // These recordings used to be Ogg files, and older databases still contain the old names.
    const serveBundled = (rewrite: Rewrite) =>
      serve(bundled, (path, c) => rewrite(path, c).replace(/\.ogg$/, '.mp3'))

    // Some pages request stored pictures below `/api/storage` instead of `/storage`.
    for (const routes of [site, open]) {
      routes.use(
        '/storage/uploads/*',
        serve(uploads, (path) => removeUploadsPrefix(removeStoragePrefix(path))),
      )
      routes.use('/storage/*', serveBundled(removeStoragePrefix))
      routes.get('/storage/*', (c) => c.text('Not found', 404))
    }

    open.use('/audio', cors())
    open.get(
      '/audio',
      serve(uploads, (_, c) => removeUploadsPrefix(requestedPath(c))),
    )
    open.get(
      '/audio',
      serveBundled((_, c) => requestedPath(c)),
    )
    open.get('/audio', (c) => c.text('Not found', 404))
    open.get(
      '/audio/effect/*',
      serveBundled((path) => path.replace(/^\/api/, '')),
    )
  },
}
