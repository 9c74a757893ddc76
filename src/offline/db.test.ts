import { waitFor } from '@testing-library/react'
import { deleteDB, openDB } from 'idb'
import { afterEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { courseService } from './courseService'
import { elearningDb } from './db'

const name = 'OveltaElearningDB'

afterEach(async () => {
  await elearningDb.close()
  await deleteDB(name)
})

/** The database as the client's first version left it, with a course in it. */
async function openFirstVersion() {
  const db = await openDB(name, 1, {
    upgrade(old) {
      const entities = old.createObjectStore('entities', { keyPath: ['entity_type', 'entity_id'] })
      entities.createIndex('entity_type', 'entity_type')
      entities.createIndex('updated_at', 'updated_at')
      const queries = old.createObjectStore('queries', { keyPath: 'query_key' })
      queries.createIndex('entity_type', 'entity_type')
      queries.createIndex('cached_at', 'cached_at')
      old.createObjectStore('meta', { keyPath: 'key' })
    },
  })
  const data = { id: 12, slug: 'kept', name: 'Kept' }
  const updated_at = new Date().toISOString()
  await db.put('entities', { entity_type: 'course', entity_id: 12, data, updated_at })
  return db
}

test('while another page blocks the database answers arrive, and its rows survive the upgrade', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  connectLocalServer()
  await signInAs('learner')
  const other = await openFirstVersion()
  // Each may wait a moment for the database, but not one after the other.
  for (const id of [1, 1, 1]) expect((await courseService.getById(id)).data).toMatchObject({ id })

  other.close()
  await waitFor(async () =>
    expect((await courseService.getById(12)).data).toMatchObject({ slug: 'kept' }),
  )
  const { store } = (await elearningDb.open()).transaction('entities')
  expect([...store.indexNames]).toContain('data_source')
})

test('a database of a newer client is made anew', async () => {
  const newer = await openDB(name, 3, { upgrade: (db) => void db.createObjectStore('other') })
  newer.close()
  const db = await elearningDb.open()
  expect([...db.objectStoreNames]).toEqual(['entities', 'meta', 'queries'])
})
