import { type DBSchema, type IDBPDatabase, deleteDB, openDB } from 'idb'

/**
 * The client's only database on the device. `entities` holds copies of API records, one row for
 * each type and id. `queries` holds lists as the ids of their records, one row for each set of
 * parameters. `meta` is unused.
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

export type Database = IDBPDatabase<Schema>

let databaseRequest: Promise<Database> | undefined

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
    blocking: () => void elearningDb.close(),
    terminated: () => (databaseRequest = undefined),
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

const openTimeout = 2000

/** Rejects if the database doesn't open in time, because another tab can block it indefinitely. */
const withOpenTimeout = (opening: Promise<Database>) =>
  new Promise<Database>((resolve, reject) => {
    const timer = setTimeout(
      () => reject(new Error('The offline database is blocked')),
      openTimeout,
    )
    opening.then(resolve, reject).finally(() => clearTimeout(timer))
  })

export const elearningDb = {
  open(): Promise<Database> {
    if (!databaseRequest) {
      const opening = openOrReplace()
      // After the timeout, further calls fail at once until the database has opened.
      databaseRequest = withOpenTimeout(opening)
      opening.then(
        () => (databaseRequest = opening),
        () => (databaseRequest = undefined),
      )
    }
    return databaseRequest
  },
  async close() {
    const db = await databaseRequest?.catch(() => undefined)
    databaseRequest = undefined
    db?.close()
  },
}

let pendingWrites: Promise<unknown> = Promise.resolve()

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
export function writeWhenIdle(write: (db: Database) => Promise<unknown>) {
  pendingWrites = Promise.all([pendingWrites, waitUntilIdle()])
    .then(async () => write(await elearningDb.open()))
    .catch((error: unknown) => console.warn('The offline database could not be written:', error))
}

/** Opens the database after all pending writes, so that reads include them. */
export async function openAfterPendingWrites() {
  await pendingWrites
  return elearningDb.open()
}

/** Marks all copies as stale. They stay available until the server's responses replace them. */
export async function markCopiesStale() {
  const db = await openAfterPendingWrites()
  const transaction = db.transaction(['entities', 'queries'], 'readwrite')
  const entities = transaction.objectStore('entities')
  const queries = transaction.objectStore('queries')
  const longAgo = new Date(0).toISOString()
  for (const row of await entities.getAll()) void entities.put({ ...row, updated_at: longAgo })
  for (const row of await queries.getAll()) void queries.put({ ...row, cached_at: longAgo })
  await transaction.done
}

export async function clearDatabase() {
  const db = await openAfterPendingWrites()
  const stores = [...db.objectStoreNames]
  const transaction = db.transaction(stores, 'readwrite')
  await Promise.all([
    ...stores.map((store) => transaction.objectStore(store).clear()),
    transaction.done,
  ])
}
