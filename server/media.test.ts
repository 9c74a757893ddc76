import { chmodSync, statSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { createApp } from './app'
import { vocabularies } from './language/vocabulary'
import { storeFile } from './media'
import { openStore } from './store'

vi.mock('node:fs', async (load) => {
  const fs = await load<typeof import('node:fs')>()
  return { ...fs, chmodSync: vi.fn(fs.chmodSync) }
})

test('serves an MP3 file for every recording in the initial data', async () => {
  const store = openStore(':memory:')
  const app = createApp(store)
  const kinds = ['sentences', 'vocabularies', 'stories', 'listening_exercises']
  const rows = JSON.stringify(kinds.map((kind) => store.table(kind).all()))
  const paths = new Set(rows.match(/audio\/[^"]+/g))
  expect(paths.size).toBeGreaterThan(100)
  // Older databases still contain names of Ogg files.
  for (const path of [...paths, 'audio/word-1.ogg']) {
    const response = await app.request(`/api/audio?path=${path}`)
    expect([response.status, response.headers.get('Content-Type')], path).toEqual([
      200,
      'audio/mpeg',
    ])
    const [first, second] = new Uint8Array(await response.arrayBuffer())
    // An MP3 file with a tag begins with the letters "ID".
    expect([first, second], path).toEqual([0x49, 0x44])
  }
})

test('serves the picture of every word in the initial data', async () => {
  const store = openStore(':memory:')
  const app = createApp(store)
  const images = vocabularies(store)
    .all()
    .flatMap(({ image }) => image ?? [])
  expect(images.length).toBeGreaterThan(46)
  for (const image of images) {
    expect((await app.request(`/storage/${image}`)).status, image).toBe(200)
  }
})

test.each([
  ['a.m4a', 'audio/mp4'],
  ['a.WAV', 'audio/wav'],
])('serves the recording %s with its type, which Safari needs', async (name, type) => {
  const path = await storeFile(new File(['a'], name), 'tests')
  const app = createApp(openStore(':memory:'))
  const response = await app.request(`/api/audio?path=${path}`)
  expect(response.headers.get('Content-Type')).toBe(type)
})

test('serves an SVG picture with its type, but without running its scripts', async () => {
  const path = await storeFile(new File(['<svg/>'], 'a.svg'), 'tests')
  const { headers } = await createApp(openStore(':memory:')).request(`/storage/${path}`)
  expect(headers.get('Content-Type')).toMatch('image/svg+xml')
  expect(headers.get('Content-Security-Policy')).toBe('sandbox')
})

test('starts although the uploads folder belongs to another user', () => {
  vi.mocked(chmodSync).mockImplementationOnce(() => {
    throw new Error('EPERM')
  })
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  createApp(openStore(':memory:'))
  expect(warn).toHaveBeenCalledOnce()
})

// Windows has no such modes.
test.skipIf(process.platform === 'win32')(
  'hides an existing uploads folder from other users of the machine',
  () => {
    createApp(openStore(':memory:'))
    chmodSync('.local/uploads', 0o755)
    createApp(openStore(':memory:'))
    expect(statSync('.local/uploads').mode & 0o777).toBe(0o700)
  },
)
