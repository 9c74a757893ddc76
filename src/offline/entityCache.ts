import { type ApiPath, type Query, get, path } from '@/api/request'
import { createSameUserCheck } from '@/session/userChange'
import {
  type CachedEntity,
  type CachedQuery,
  type Database,
  settledDatabase,
  storeAfterwards,
} from './db'

export const CACHE_TTL_MS = 7 * 24 * 60 * 60 * 1000

export interface ReadOptions {
  /** Goes to the network whatever the strategy says. */
  force?: boolean
  strategy?: 'cache-first' | 'network-first' | 'cache-only' | 'network-only'
  /** Milliseconds after which a copy is stale. */
  ttl?: number
}

export interface CacheResult<Data> {
  data: Data
  fromCache: boolean
  /** Set when an old copy, or one in a failed request's place, is served. */
  stale?: boolean
  /** What takes an old copy's place, once it arrives. */
  newer?: Promise<CacheResult<Data>>
}

export interface ListResult<T, Meta> extends CacheResult<T[]> {
  meta: Meta
  newer?: Promise<ListResult<T, Meta>>
  cached_at?: string
}

interface NormalizedList<T, Meta> {
  entities: T[]
  entityIds: number[]
  meta: Meta
}

export type Updater<T> = Partial<T> | ((old: T) => T)
type Lookup = 'id' | 'slug'

/** The copies here are newer than an answer that the service worker kept. */
const fromServer = { requireFresh: true }

const now = () => new Date().toISOString()

/** A copy from the future was made while the clock was wrong: nobody knows its age. */
function isOld(time: string, ttl: number) {
  const age = Date.now() - Date.parse(time)
  return age > ttl || age < 0
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

const update = <T>(old: T, updater: Updater<T>): T =>
  typeof updater === 'function' ? updater(old) : { ...old, ...updater }

/**
 * Copies of one type of API record, kept on the device. They open without waiting for the network,
 * survive a reload and are edited in place while the learner works. A device that can't keep them only
 * loses that: answers from the network arrive all the same.
 */
export class EntityCacheManager<T extends { id: number; slug?: string }, Meta> {
  normalizeOne?: (body: unknown) => T
  /** Gives answers, and copies that an earlier version stored, the shape that their type promises. */
  protected mend = (entity: T): T => entity
  /** Lays over an answer what the server hasn't heard of yet. */
  protected withUnsent = (entity: T): T => entity

  constructor(
    readonly entityType: string,
    readonly apiEndpoint: ApiPath,
    readonly normalize: (body: unknown) => NormalizedList<T, Meta>,
  ) {
    if (!entityType || !apiEndpoint || !normalize) {
      throw new Error('entityType, apiEndpoint, and normalizeFn are required')
    }
  }

  generateCacheKey(kind: string, params: Query | string | number): string {
    if (kind === 'id' || kind === 'slug') return `${this.entityType}::${kind}::${String(params)}`
    if (kind !== 'list') throw new Error(`Unknown cache key type: ${kind}`)
    const fields = Object.entries(params)
      .filter(([, value]) => !isEmpty(value))
      .sort(([a], [b]) => (a < b ? -1 : 1))
    return `${this.entityType}::list::${JSON.stringify(Object.fromEntries(fields))}`
  }

  buildQueryKey = (params: Query) => this.generateCacheKey('list', params)

  /** What the learner has changed since this page opened, in its order. */
  private changes: { id: number; fields: Partial<T> }[] = []

  /** Call it when a request starts. The function it returns lays over its answer what has changed meanwhile. */
  private watchChanges() {
    const before = this.changes.length
    return (answer: T[]) => {
      const changes = this.changes.slice(before)
      const withChanges = (entity: T) =>
        changes.reduce(
          (old, { id, fields }) => (id === old.id ? { ...old, ...fields } : old),
          entity,
        )
      return { entities: answer.map(withChanges), hasChanged: changes.length > 0 }
    }
  }

  private async askForList(params: Query) {
    const withChanges = this.watchChanges()
    const answer = this.normalize(await get(this.apiEndpoint, null, params, fromServer))
    return { ...answer, ...withChanges(answer.entities) }
  }

  /** Writes what the learner has changed into the copies, and over answers that were asked for before. */
  protected async rememberChange(id: number, fields: Partial<T>) {
    this.changes.push({ id, fields })
    await this.updateCachedEntitiesWhere((entity) => entity.id === id, fields)
  }

  // Lists

  async getList(
    params: Query = {},
    options: ReadOptions = {},
  ): Promise<ListResult<T, Meta> | null> {
    const { force, strategy = 'cache-first', ttl = CACHE_TTL_MS } = options
    const key = this.buildQueryKey(params)
    if (force || strategy === 'network-only') return this.fetchAndCache(key, params)
    const cached = await this.getFromCache(key)
    if (strategy === 'cache-only') return cached
    if (!cached) return this.fetchAndCache(key, params)
    if (strategy === 'network-first') {
      return this.fetchAndCache(key, params).catch(() => ({ ...cached, stale: true }))
    }
    if (!isOld(cached.cached_at!, ttl)) return cached
    const newer = this.fetchAndCache(key, params)
    this.refresh(key, newer)
    return { ...cached, stale: true, newer }
  }

  async fetchAndCache(queryKey: string, params: Query): Promise<ListResult<T, Meta>> {
    const isSameUser = createSameUserCheck()
    const { entities, entityIds, meta, hasChanged } = await this.askForList(params)
    this.storeAfterwards(isSameUser, async (db) => {
      const transaction = db.transaction(['entities', 'queries'], 'readwrite')
      const stored = transaction.objectStore('entities')
      /** Lists have shorter copies: what only the whole record holds stays, or it would not open offline. */
      const keepInList = async (entity: T) => {
        const old = await stored.get([this.entityType, entity.id])
        const isWhole = old?.data_source === 'detail'
        const row = isWhole
          ? { ...old, data: { ...(old.data as T), ...entity } }
          : this.rowOf(entity, 'list')
        await stored.put(row)
      }
      const query: CachedQuery = {
        query_key: queryKey,
        entity_type: this.entityType,
        entity_ids: entityIds,
        meta,
        cached_at: now(),
      }
      await Promise.all([
        ...entities.map(keepInList),
        // Which records belong to a list may have changed, too.
        !hasChanged && transaction.objectStore('queries').put(query),
        transaction.done,
      ])
    })
    return { data: entities, meta, fromCache: false }
  }

  getFromCache(queryKey: string): Promise<ListResult<T, Meta> | null> {
    return this.look(async (db) => {
      const transaction = db.transaction(['entities', 'queries'])
      const query = await transaction.objectStore('queries').get(queryKey)
      if (!query) return null
      const rows = await Promise.all(
        query.entity_ids.map((id) =>
          transaction.objectStore('entities').get([this.entityType, id]),
        ),
      )
      return {
        data: this.read(rows).map(({ data }) => data),
        meta: query.meta as Meta,
        fromCache: true,
        cached_at: query.cached_at,
      }
    }, null)
  }

  async prefetch(params: Query = {}) {
    const key = this.buildQueryKey(params)
    if (await this.getFromCache(key)) return
    this.fetchAndCache(key, params).catch((error: unknown) =>
      console.warn(`Prefetch for ${key} failed:`, (error as Error).message),
    )
  }

  // Single records

  async getOne(
    kind: Lookup,
    value: number | string,
    options: ReadOptions = {},
  ): Promise<CacheResult<T | null>> {
    const { force, strategy = 'cache-first', ttl = CACHE_TTL_MS } = options
    if (force || strategy === 'network-only') return this.fetchOneAndStore(kind, value)
    const row = await this.getOneFromCache(kind, value)
    if (strategy === 'cache-only') return { data: row?.data ?? null, fromCache: true }
    if (!row) return this.fetchOneAndStore(kind, value)
    const cached = { data: row.data, fromCache: true }
    if (strategy === 'network-first') {
      return this.fetchOneAndStore(kind, value).catch(() => ({ ...cached, stale: true }))
    }
    if (!isOld(row.updated_at, ttl)) return cached
    return { ...cached, stale: true, newer: this.refreshOne(kind, value) }
  }

  private running = new Map<string, { newer: Promise<CacheResult<T>>; isSameUser: () => boolean }>()

  /** On a slow network the page may open again before the answer comes. */
  private refreshOne(kind: Lookup, value: number | string) {
    const key = this.generateCacheKey(kind, value)
    const running = this.running.get(key)
    if (running?.isSameUser()) return running.newer
    const newer = this.fetchOneAndStore(kind, value).finally(() => this.running.delete(key))
    this.running.set(key, { newer, isSameUser: createSameUserCheck() })
    this.refresh(key, newer)
    return newer
  }

  getById = (id: number, options?: ReadOptions) => this.getOne('id', id, options)
  getBySlug = (slug: string, options?: ReadOptions) => this.getOne('slug', slug, options)

  /** The server's record, without what it hasn't heard of yet. */
  protected async askForOne(kind: Lookup, value: number | string, timeout?: number): Promise<T> {
    if (!this.normalizeOne) {
      throw new Error(`normalizeOne function is not provided for ${this.entityType}`)
    }
    const withChanges = this.watchChanges()
    const address =
      kind === 'id' ? path`${this.apiEndpoint}/${value}` : path`${this.apiEndpoint}/slug/${value}`
    const sent = this.normalizeOne(await get(address, null, undefined, { ...fromServer, timeout }))
    if (sent?.id === undefined) throw new Error(`The answer holds no ${this.entityType}`)
    return this.mend(withChanges([sent]).entities[0]!)
  }

  async fetchOneAndStore(kind: Lookup, value: number | string): Promise<CacheResult<T>> {
    const isSameUser = createSameUserCheck()
    const entity = this.withUnsent(await this.askForOne(kind, value))
    this.storeAfterwards(isSameUser, (db) => db.put('entities', this.rowOf(entity, 'detail')))
    return { data: entity, fromCache: false }
  }

  getOneFromCache(kind: string, value: number | string): Promise<CachedEntity<T> | undefined> {
    if (kind === 'id') {
      return this.look(async (db) => (await this.readRows(db, [Number(value)]))[0], undefined)
    }
    if (kind !== 'slug') return Promise.reject(new Error(`Unknown lookup type: ${kind}`))
    return this.look(async (db) => bySlug(await this.rowsIn(db), value), undefined)
  }

  protected getCopiesWhere = (test: (entity: T) => boolean): Promise<T[]> =>
    this.look(async (db) => (await this.rowsIn(db)).map(({ data }) => data).filter(test), [])

  async getManyByIds(ids: number[], options: ReadOptions = {}): Promise<CacheResult<T>[]> {
    const { strategy = 'cache-first', ttl = CACHE_TTL_MS } = options
    const wanted = [...new Set(ids)].sort((a, b) => a - b)
    const cached =
      strategy === 'network-only' ? [] : await this.look((db) => this.readRows(db, wanted), [])
    const isServed = (row: CachedEntity) => strategy === 'cache-only' || !isOld(row.updated_at, ttl)
    const served = cached.filter(isServed)
    const results = served.map((row) => ({
      data: row.data,
      fromCache: true,
      stale: isOld(row.updated_at, ttl),
    }))
    const missing = wanted.filter((id) => !served.some((row) => row.entity_id === id))
    if (!missing.length || strategy === 'cache-only') return results

    const isSameUser = createSameUserCheck()
    try {
      const { entities } = await this.askForList({ ids: missing.join(',') })
      this.storeAfterwards(isSameUser, (db) =>
        Promise.all(entities.map((entity) => db.put('entities', this.rowOf(entity)))),
      )
      return [...results, ...entities.map((data) => ({ data, fromCache: false, stale: false }))]
    } catch (error) {
      console.error(`Failed to fetch entities for ${this.entityType}:`, error)
      return results
    }
  }

  // Letting copies go

  async invalidateOne(kind: Lookup, value: number | string) {
    const row = await this.getOneFromCache(kind, value)
    if (row) await this.keep((db) => db.delete('entities', [this.entityType, row.entity_id]))
  }

  async invalidateList(params: Query = {}) {
    await this.keep((db) => db.delete('queries', this.buildQueryKey(params)))
  }

  /** Drops the cached lists whose key passes the test. */
  async invalidateListsWhere(test: (queryKey: string) => boolean) {
    await this.keep(async (db) => {
      const keys = await db.getAllKeysFromIndex('queries', 'entity_type', this.entityType)
      await Promise.all(keys.filter(test).map((key) => db.delete('queries', key)))
    })
  }

  /** Keeps the cached lists for want of a network only: with one, the server's answer takes their place. */
  protected async ageLists() {
    await this.keep(async (db) => {
      const { store, done } = db.transaction('queries', 'readwrite')
      const lists = await store.index('entity_type').getAll(this.entityType)
      const cached_at = new Date(0).toISOString()
      await Promise.all([...lists.map((list) => store.put({ ...list, cached_at })), done])
    })
  }

  async invalidateAll() {
    await this.keep(async (db) => {
      const transaction = db.transaction(['entities', 'queries'], 'readwrite')
      for (const name of ['entities', 'queries'] as const) {
        const store = transaction.objectStore(name)
        for (const key of await store.index('entity_type').getAllKeys(this.entityType)) {
          void store.delete(key)
        }
      }
      await transaction.done
    })
  }

  async isStale(kind: string, value: Query | number | string, ttl = CACHE_TTL_MS) {
    if (kind === 'list') {
      const list = await this.getFromCache(this.buildQueryKey(value as Query))
      return !list || isOld(list.cached_at!, ttl)
    }
    const row = await this.getOneFromCache(kind, value as string)
    return !row || isOld(row.updated_at, ttl)
  }

  // Edits in place: reading, changing and writing are one transaction, so that none loses another. They
  // leave a copy's age alone, which tells how old the server's part of it is.

  async updateCachedEntity(id: number, updater: Updater<T>): Promise<T> {
    // Trees are large, so one whose id is known is read alone.
    const row = IDBKeyRange.only([this.entityType, id])
    const [changed] = await this.edit((rows) => rows, updater, row)
    if (!changed) throw new Error(`Entity ${this.entityType}:${id} not found in cache`)
    return changed
  }

  async updateCachedEntityBySlug(slug: string, updater: Updater<T>): Promise<T> {
    const [changed] = await this.edit(
      (rows) => [bySlug(rows, slug)].flatMap((r) => r ?? []),
      updater,
    )
    if (!changed) {
      throw new Error(`Entity ${this.entityType} with slug '${slug}' not found in cache`)
    }
    return changed
  }

  updateCachedEntitiesWhere = (test: (entity: T) => boolean, updater: Updater<T>): Promise<T[]> =>
    this.edit((rows) => rows.filter((row) => test(row.data)), updater)

  /** Follows a path such as "units.0.name"; missing records on the way are made. What the database read is a copy, free to be changed. */
  updateNestedProperty = (id: number, path: string, value: unknown): Promise<T> =>
    this.updateCachedEntity(id, (old) => {
      const steps = path.split('.')
      const last = steps.pop()!
      let at = old as unknown as Record<string, unknown>
      for (const step of steps) at = (at[step] ||= {}) as Record<string, unknown>
      at[last] =
        typeof value === 'function' ? (value as (old: unknown) => unknown)(at[last]) : value
      return old
    })

  private async edit(
    find: (rows: CachedEntity<T>[]) => CachedEntity<T>[],
    updater: Updater<T>,
    among = IDBKeyRange.bound([this.entityType], [this.entityType, []]),
  ): Promise<T[]> {
    const db = await settledDatabase()
    const transaction = db.transaction('entities', 'readwrite')
    const rows = this.read(await transaction.store.getAll(among))
    const changed = find(rows).map((row) => ({ ...row, data: update(row.data, updater) }))
    await Promise.all([...changed.map((row) => transaction.store.put(row)), transaction.done])
    return changed.map((row) => row.data)
  }

  // The device's side. Its failures are told and never stand in an answer's way.

  private rowOf = (data: T, data_source?: CachedEntity['data_source']): CachedEntity<T> => ({
    entity_type: this.entityType,
    entity_id: data.id,
    data,
    updated_at: now(),
    ...(data_source && { data_source }),
  })

  private read = (rows: (CachedEntity | undefined)[]): CachedEntity<T>[] =>
    rows.flatMap((row) => (row ? [{ ...row, data: this.mend(row.data as T) }] : []))

  private rowsIn = async (db: Database) =>
    this.read(await db.getAllFromIndex('entities', 'entity_type', this.entityType))

  private async readRows(db: Database, ids: number[]) {
    const { store } = db.transaction('entities')
    return this.read(await Promise.all(ids.map((id) => store.get([this.entityType, id]))))
  }

  /** An answer for a user who has left meanwhile isn't kept. */
  private storeAfterwards(isSameUser: () => boolean, write: (db: Database) => Promise<unknown>) {
    storeAfterwards(async (db) => isSameUser() && write(db))
  }

  private async look<R>(read: (db: Database) => Promise<R>, otherwise: R): Promise<R> {
    try {
      return await read(await settledDatabase())
    } catch (error) {
      console.warn('The offline database could not be read:', error)
      return otherwise
    }
  }

  private async keep(write: (db: Database) => Promise<unknown>) {
    try {
      await write(await settledDatabase())
    } catch (error) {
      console.warn('The offline database could not be written:', error)
    }
  }

  private refresh(key: string, fetching: Promise<unknown>) {
    fetching.catch((error: unknown) =>
      console.error(`Background refresh for ${key} failed:`, error),
    )
  }
}

/** A course tree before a list's shorter copy of the same record. */
function bySlug<T extends { slug?: string }>(rows: CachedEntity<T>[], slug: number | string) {
  const matching = rows.filter((row) => row.data.slug === slug)
  return matching.find((row) => row.data_source === 'detail') ?? matching[0]
}
