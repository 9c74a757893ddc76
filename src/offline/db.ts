import { type DBSchema, type IDBPDatabase, deleteDB, openDB } from 'idb'

/**
 * The client's one database on the device, "OveltaElearningDB":
 * `entities` holds copies of single API records, one row for each type and id;
 * `queries` holds list answers as the ids of their records, one row for each set of parameters;
 * `meta` is declared and unused.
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

const name = 'OveltaElearningDB'

export type Database = IDBPDatabase<Schema>

let opened: Promise<Database> | undefined

const open = () =>
  openDB<Schema>(name, 2, {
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
    // A newer page wants to upgrade: let it, and open anew when asked again.
    blocking: () => void elearningDb.close(),
    terminated: () => (opened = undefined),
  })

/** A database of a newer client can't be read; it holds only copies, so it is made anew. */
async function openOrReplace(): Promise<Database> {
  try {
    return await open()
  } catch (error) {
    if ((error as Error).name !== 'VersionError') throw error
    await deleteDB(name)
    return open()
  }
}

const patience = 2000

/** Another page may hold the database for as long as it likes; nobody waits for that. */
const soon = (opening: Promise<Database>) =>
  new Promise<Database>((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('The offline database is blocked')), patience)
    opening.then(resolve, reject).finally(() => clearTimeout(timer))
  })

export const elearningDb = {
  open(): Promise<Database> {
    if (!opened) {
      const opening = openOrReplace()
      // Once waited for in vain, it is asked no more until it opens.
      opened = soon(opening)
      opening.then(
        () => (opened = opening),
        () => (opened = undefined),
      )
    }
    return opened
  },
  async close() {
    const db = await opened?.catch(() => undefined)
    opened = undefined
    db?.close()
  },
}

let storing: Promise<unknown> = Promise.resolve()

/** Until the page has nothing else to do, but not for long. */
const idle = () =>
  new Promise<unknown>((resolve) => {
    if ('requestIdleCallback' in window) requestIdleCallback(resolve, { timeout: 500 })
    else setTimeout(resolve, 100)
  })

/** Storing a course of thousands of lessons takes a phone half a second, so it is shown first. */
export function storeAfterwards(write: (db: Database) => Promise<unknown>) {
  storing = Promise.all([storing, idle()])
    .then(async () => write(await elearningDb.open()))
    .catch((error: unknown) => console.warn('The offline database could not be written:', error))
}

/** For whoever reads or edits: all that has been shown is stored. */
export async function settledDatabase() {
  await storing
  return elearningDb.open()
}

/** Empties every store at once. */
export async function emptyDatabase() {
  const db = await settledDatabase()
  const stores = [...db.objectStoreNames]
  const transaction = db.transaction(stores, 'readwrite')
  await Promise.all([
    ...stores.map((store) => transaction.objectStore(store).clear()),
    transaction.done,
  ])
}
