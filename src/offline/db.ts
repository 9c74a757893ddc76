import {
  type DBSchema,
  type IDBPDatabase,
  type IDBPObjectStore,
  type StoreNames,
  deleteDB,
  openDB,
} from 'idb'
import { stored } from '@/api/stored'

/**
 * The client's only database on the device. `entities` holds copies of API records, one row for
 * each type and id. `queries` holds lists as the ids of their records, one row for each set of
 * parameters. `meta` is empty.
 */
export interface CachedEntity<T = unknown> {
  entity_type: string
  entity_id: number | string
  data: T
  updated_at: string
  data_source?: 'list' | 'detail'
}

export interface CachedQuery {
  query_key: string
  entity_type: string
  entity_ids: (number | string)[]
  meta: unknown
  cached_at: string
}

interface Schema extends DBSchema {
  entities: {
    key: [string, number | string]
    value: CachedEntity
    indexes: { entity_type: string; updated_at: string; data_source: string }
  }
  queries: {
    key: string
    value: CachedQuery
    indexes: { entity_type: string; cached_at: string }
  }
  meta: { key: string; value: { key: string } }
}

const databaseName = 'OveltaElearningDB'
const storeNames: StoreNames<Schema>[] = ['entities', 'queries', 'meta']

type Database = IDBPDatabase<Schema>
type Mode = 'readonly' | 'readwrite'
/** The stores of one transaction. */
type Stores<M extends Mode> = {
  [Name in 'entities' | 'queries']: IDBPObjectStore<Schema, StoreNames<Schema>[], Name, M>
}
export type ReadableStores = Stores<'readonly'>
export type WritableStores = Stores<'readwrite'>

/** How long to wait for the first response of the database, in milliseconds. */
const responseTimeout = 2000
/** The limit for the first response after a timeout, until the database responds again. */
const shortResponseTimeout = 300
/** How long a whole transaction may take. A slow phone needs seconds for large courses. */
const transactionTimeout = 10_000
let hasTimedOut = false

/**
 * Rejects if the database doesn't respond in time. Another tab can block the database, and on
 * iPhones the database sometimes stops responding.
 */
const withTimeout = <Result>(
  response: Promise<Result>,
  timeout = hasTimedOut ? shortResponseTimeout : responseTimeout,
) =>
  new Promise<Result>((resolve, reject) => {
    const giveUp = () => {
      hasTimedOut = true
      reject(new Error('The offline database does not respond'))
    }
    // Wait in two steps: after a sleep or a long render, a late timer can run before the response.
    let timer = setTimeout(() => {
      timer = setTimeout(giveUp, timeout / 2)
    }, timeout / 2)
    const onResponse = (result: Result) => {
      hasTimedOut = false
      resolve(result)
    }
    response.finally(() => clearTimeout(timer)).then(onResponse, reject)
  })

const openDatabase = () =>
  openDB<Schema>(databaseName, 2, {
    upgrade(db, oldVersion, _newVersion, transaction) {
      if (oldVersion < 1) {
        const entities = db.createObjectStore('entities', { keyPath: ['entity_type', 'entity_id'] })
        entities.createIndex('entity_type', 'entity_type')
        entities.createIndex('updated_at', 'updated_at')
        const queries = db.createObjectStore('queries', { keyPath: 'query_key' })
        queries.createIndex('entity_type', 'entity_type')
        queries.createIndex('cached_at', 'cached_at')
        db.createObjectStore('meta', { keyPath: 'key' })
      }
      if (oldVersion < 2) {
        transaction.objectStore('entities').createIndex('data_source', 'data_source')
      }
    },
    // Another tab with a newer client needs to upgrade the database. Close it here: the next access
    // opens it again.
    blocking: (_version, _newVersion, { target }) => (target as IDBDatabase).close(),
  })

/** An older client can't open the database of a newer one. Delete it, because it holds only copies. */
async function openOrReplace(): Promise<Database> {
  try {
    return await openDatabase()
  } catch (error) {
    if ((error as Error).name !== 'VersionError') throw error
    await deleteDB(databaseName)
    return openDatabase()
  }
}

let connection: Database | undefined
let connectionRequest: Promise<Database> | undefined

/** iPhones close the connection while the app is in the background, without an event. */
function isClosed(db: Database) {
  try {
    db.transaction('meta').done.catch(() => {})
    return false
  } catch {
    return true
  }
}

/** Ends the wait for the running write. */
let abandonWrite = () => {}

export const elearningDb = {
  /** Returns the open connection. Opens a new one if there is none or if the last one was closed. */
  open(): Promise<Database> {
    if (connection && isClosed(connection)) {
      connection = connectionRequest = undefined
      abandonWrite() // it would never get a response
    }
    if (!connectionRequest) {
      const opening = openOrReplace()
      // After the timeout, further calls fail at once until the database has opened.
      connectionRequest = withTimeout(opening)
      opening.then(
        (db) => {
          connection = db
          connectionRequest = opening
        },
        () => (connectionRequest = undefined),
      )
    }
    return connectionRequest
  },
  async close() {
    const db = await connectionRequest?.catch(() => undefined)
    db?.close()
  },
}

/**
 * Local storage key that exists while the copies on the device must be deleted. Its value identifies
 * the deletion.
 */
const deletionKey = 'offline_copies_to_delete'

/**
 * Runs one transaction. All access to the database goes through this function. `run` is called after
 * the first response, which shows that the database is working.
 */
async function transact<M extends Mode, Result>(
  mode: M,
  run: (stores: Stores<M>) => Promise<Result>,
): Promise<Result> {
  const db = await elearningDb.open()
  const deletion = stored.get(deletionKey)
  const transaction = db.transaction(storeNames, deletion ? ('readwrite' as M) : mode)
  const sendFirstRequest = async () =>
    deletion
      ? Promise.all(storeNames.map((name) => transaction.objectStore(name).clear!()))
      : transaction.objectStore('meta').count()
  const stores = {
    entities: transaction.objectStore('entities'),
    queries: transaction.objectStore('queries'),
  }
  const response = withTimeout<unknown>(sendFirstRequest()).then(() => run(stores))
  const [result] = await withTimeout(Promise.all([response, transaction.done]), transactionTimeout)
  if (deletion && stored.get(deletionKey) === deletion) stored.remove(deletionKey)
  return result
}

/** Ends when all writes have ended. The database would let later transactions wait, too. */
let pendingWrites: Promise<unknown> = Promise.resolve()

function queueWrite<Result>(
  write: (stores: WritableStores) => Promise<Result>,
  isReady?: Promise<unknown>,
): Promise<Result> {
  const result = Promise.all([pendingWrites, isReady]).then(() => {
    const writing = transact('readwrite', write)
    const abandoned = new Promise<never>((_, reject) => {
      abandonWrite = () => reject(new Error('The connection was closed during a write'))
    })
    return Promise.race([writing, abandoned])
  })
  pendingWrites = result.catch(() => {})
  return result
}

/** Counts the deletions of all copies. A write that was pending before a deletion is outdated. */
let deletionCount = 0

/** Waits until the browser is idle, but at most half a second. */
const waitUntilIdle = () =>
  new Promise<unknown>((resolve) => {
    if ('requestIdleCallback' in window) requestIdleCallback(resolve, { timeout: 500 })
    else setTimeout(resolve, 100)
  })

/**
 * Writes to the database once the browser is idle. Storing a large course takes a phone half a
 * second, and the page has to render first.
 */
export function writeWhenIdle(write: (stores: WritableStores) => Promise<unknown>) {
  const countBefore = deletionCount
  const writeUnlessOutdated = async (stores: WritableStores) =>
    deletionCount === countBefore && write(stores)
  queueWrite(writeUnlessOutdated, waitUntilIdle()).catch((error: unknown) =>
    console.warn('The offline database could not be written:', error),
  )
}

/** Reads from the database. The result includes all pending writes. */
export async function readDatabase<Result>(read: (stores: ReadableStores) => Promise<Result>) {
  elearningDb.open().catch(() => {}) // don't wait for a write on a closed connection
  await pendingWrites
  return transact('readonly', read)
}

export const writeDatabase = <Result>(write: (stores: WritableStores) => Promise<Result>) =>
  queueWrite(write)

/** Marks all copies as stale. They stay available until the server's responses replace them. */
export const markCopiesStale = () =>
  writeDatabase(async ({ entities, queries }) => {
    const longAgo = new Date(0).toISOString()
    for (const row of await entities.getAll()) void entities.put({ ...row, updated_at: longAgo })
    for (const row of await queries.getAll()) void queries.put({ ...row, cached_at: longAgo })
  })

/**
 * Deletes all copies. If that fails, the next access to the database tries again, so that the next
 * user never sees the copies of the previous one.
 */
export async function clearDatabase() {
  deletionCount += 1
  stored.set(deletionKey, String(Math.random()))
  await writeDatabase(async () => {})
}
