import { expect, test } from 'vitest'
import { createApp } from './app'
import { openStore } from './store'

test('every recording of the first data is there, in the form that all browsers play', async () => {
  const store = openStore(':memory:')
  const app = createApp(store)
  const kinds = ['sentences', 'vocabularies', 'stories', 'listening_exercises']
  const rows = JSON.stringify(kinds.map((kind) => store.table(kind).all()))
  const paths = new Set(rows.match(/audio\/[^"]+/g))
  expect(paths.size).toBeGreaterThan(100)
  // Older databases still have this name.
  for (const path of [...paths, 'audio/word-1.ogg']) {
    const answer = await app.request(`/api/audio?path=${path}`)
    expect([answer.status, answer.headers.get('Content-Type')], path).toEqual([200, 'audio/mpeg'])
    const [first, second] = new Uint8Array(await answer.arrayBuffer())
    // "ID" of its tag.
    expect([first, second], path).toEqual([0x49, 0x44])
  }
})
