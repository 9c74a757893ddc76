/*
 * Checks how the database module copes with blocked upgrades, slow or silent responses, closed
 * connections and failed deletions. The module keeps its connection, write queue and timeout flag
 * between tests, while the database itself is deleted after each one. Several tests open the
 * database directly through idb to act as another tab or to hold a transaction open. Where
 * timeouts matter, fake timers stand in for the waiting.
 */
import { waitFor } from '@testing-library/react'
import { deleteDB, openDB } from 'idb'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { createDeferred } from '@/testing/deferred'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { courseService } from './courseService'
import { clearDatabase, elearningDb, readDatabase, writeDatabase, writeWhenIdle } from './db'

/**
 * Must equal `databaseName` in db.ts, because the tests open and delete the same database without
 * going through the module.
 */
const name = 'OveltaElearningDB'

// Closes the module's connection before deleting. The next `open` notices the closed connection
// and creates the database again.
afterEach(async () => {
  await elearningDb.close()
  await deleteDB(name)
})

const course = { entity_type: 'course', entity_id: 12, data: {}, updated_at: '' }
const countCopies = () => readDatabase(({ entities }) => entities.count())

/** Creates the database as the client's first version did, with one course in it. */
async function openFirstVersion() {
  // This layout must match the `oldVersion < 1` step in db.ts. The connection has no `blocking`
  // handler, so it stays open and holds up the upgrade to version 2.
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

test('loads courses while another tab blocks the database, and keeps the stored rows after the upgrade', async () => {
  connectLocalServer()
  await signInAs('learner')
  const other = await openFirstVersion()
  // The first request waits for the database until a timeout. The others must not wait again.
  for (const id of [1, 1, 1]) expect((await courseService.getById(id)).data).toMatchObject({ id })

  other.close()
  // The upgrade was still waiting and now goes on by itself, but it takes a moment, hence the
  // retries.
  await waitFor(async () =>
    expect((await courseService.getById(12)).data).toMatchObject({ slug: 'kept' }),
  )
  const { store } = (await elearningDb.open()).transaction('entities')
  expect([...store.indexNames]).toContain('data_source')
})

test('replaces the database of a newer client with an empty one', async () => {
  // Version 3 is above the client's version 2, so opening fails with a `VersionError`, which makes
  // the module delete the database.
  const newer = await openDB(name, 3, { upgrade: (db) => void db.createObjectStore('other') })
  newer.close()
  const db = await elearningDb.open()
  expect([...db.objectStoreNames]).toEqual(['entities', 'meta', 'queries'])
})

test('waits long only once for a database that does not respond', async () => {
  // Fakes only these two functions, so that any other scheduling the database relies on keeps
  // running.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const { store } = (await elearningDb.open()).transaction('entities', 'readwrite')
  let isBlocked = true
  const blockDatabase = async () => {
    // A transaction stays open as long as new requests follow. The module's transactions span all
    // stores, so they have to wait for this one.
    while (isBlocked) await store.get(['', 0])
  }
  const blocking = blockDatabase()
  const expectTimeout = async (reading: Promise<unknown>, time: number) => {
    // Attached before the time advances, because otherwise the rejection would occur without a
    // handler.
    const expectation = expect(reading).rejects.toThrow('The offline database does not respond')
    await vi.advanceTimersByTimeAsync(time)
    await expectation
  }
  const read = () => readDatabase(({ entities }) => entities.count())
  await expectTimeout(read(), 2000)
  // After a timeout the limit drops from 2000 to 300 ms, waited in two steps of 150.
  await expectTimeout(read(), 300)
  isBlocked = false
  await blocking
  expect(await read()).toBe(0)

  const neverResponds = () => new Promise(() => {})
  // The database responds here, but the callback never ends, so the limit for whole transactions
  // applies.
  await expectTimeout(readDatabase(neverResponds), 10_000)
})

test('waits for a database that responds as soon as the phone wakes up', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const opening = elearningDb.open()
  // Runs only the timer of the first half. That starts the second half, which is still pending
  // when the database responds.
  vi.runOnlyPendingTimers() // after a sleep, the browser runs timers first
  expect((await opening).name).toBe(name)
})

test('reads as soon as a long write has ended', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  const start = createDeferred()
  let isWriting = true
  const writing = writeDatabase(async ({ entities }) => {
    start.resolve()
    while (isWriting) await entities.get(['', 0])
    await entities.put(course)
  })
  await start.promise
  // The read waits for the write before it starts its own transaction, so its 2000 ms limit isn't
  // running yet during the 4000 ms below. The catch turns an early failure into a value that the
  // last line compares.
  const reading = countCopies().catch((failure: unknown) => failure)
  await vi.advanceTimersByTimeAsync(4000)
  isWriting = false
  await writing
  expect(await reading).toBe(1)
})

test('replaces a closed connection once for all callers', async () => {
  const closed = await elearningDb.open()
  closed.close() // as an iPhone does in the background
  // The first call drops the closed connection and starts opening, and the second finds that
  // request.
  const [one, two] = await Promise.all([elearningDb.open(), elearningDb.open()])
  expect(one).not.toBe(closed)
  expect(one).toBe(two)
})

test('reads at once although the phone has closed the connection during a write', async () => {
  const start = createDeferred()
  const writing = writeDatabase(() => {
    start.resolve()
    return new Promise(() => {})
  })
  const expectation = expect(writing).rejects.toThrow('The connection was closed')
  await start.promise
  await elearningDb.close()
  // `readDatabase` calls `open` before it waits for pending writes. That call finds the closed
  // connection and abandons the write, which would otherwise hold the read up until the
  // transaction limit.
  expect(await countCopies()).toBe(0)
  await expectation
})

test('deletes the copies at the next access if they could not be deleted before', async () => {
  await (await elearningDb.open()).put('entities', course)
  // Only the first `clear` fails. The deletion key then stays in local storage, so the count below
  // clears the stores first, although it only reads.
  vi.spyOn(IDBObjectStore.prototype, 'clear').mockImplementationOnce(() => {
    throw new DOMException('The device is full', 'QuotaExceededError')
  })
  await expect(clearDatabase()).rejects.toThrow('The device is full')
  expect(await countCopies()).toBe(0)
  // The key was removed after the successful deletion, so a new copy must survive the next access.
  await (await elearningDb.open()).put('entities', course)
  expect(await countCopies()).toBe(1)
})

test('does not store copies that were still waiting when all copies were deleted', async () => {
  for (const entity_id of [1, 2, 3])
    writeWhenIdle(({ entities }) => entities.put({ ...course, entity_id }))
  // Raises the deletion count before the three writes run, so they find a different number and
  // skip their `put`. The deletion queues behind them, so they are over when it resolves.
  await clearDatabase()
  expect(await countCopies()).toBe(0)
})
