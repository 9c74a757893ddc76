import { type ApiPath, type Query, get, path, statusOf } from '@/api/request'
import { accessTokenKey, stored } from '@/api/stored'
import { createSameUserCheck } from '@/session/userChange'
import {
  type CachedEntity,
  type CachedQuery,
  type ReadableStores,
  type WritableStores,
  readDatabase,
  writeDatabase,
  writeWhenIdle,
} from './db'

export const CACHE_TTL_MS = 7 * 24 * 60 * 60 * 1000

export interface ReadOptions {
  /** Always sends a request, whatever the strategy is. */
  force?: boolean
  strategy?: 'cache-first' | 'network-first' | 'cache-only' | 'network-only'
  /** Age in milliseconds after which a copy is stale. */
  ttl?: number
}

export interface CacheResult<Data> {
  data: Data
  fromCache: boolean
  /** True if the copy is older than `ttl`, or if it is returned because the request failed. */
  stale?: boolean
  /** Resolves with the server's response, which replaces a stale copy. */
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

/** Excludes cached responses, because the copies in the database can be newer. */
const freshOnly = { requireFresh: true }

const now = () => new Date().toISOString()

/**
 * Returns whether a copy is older than `ttl`. If its time is in the future, the device's clock was
 * wrong, and the copy counts as old because its age is unknown.
 */
function isOld(time: string, ttl: number) {
  const age = Date.now() - Date.parse(time)
  return age > ttl || age < 0
}

/** Whether a record was deleted, or the learner may no longer see it, such as a course after an exclusion. */
export const isWithheld = (failure: unknown) => [403, 404].includes(statusOf(failure) ?? 0)

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

const applyUpdater = <T>(old: T, updater: Updater<T>): T =>
  typeof updater === 'function' ? updater(old) : { ...old, ...updater }

/**
 * Stores copies of one type of API record on the device. The copies open without a network and are
 * updated while the learner works. If the device can't store them, the server's responses are
 * returned all the same.
 */
export class EntityCacheManager<T extends { id: number; slug?: string }, Meta> {
  normalizeOne?: (body: unknown) => T
  /** Corrects the format of responses, and of copies that an earlier version of the client stored. */
  protected correctFormat = (entity: T): T => entity
  /** Completes a record from the server with results that the device hasn't sent yet. */
  protected addUnsentResults = (entity: T): T => entity
  /** Does the same for the shorter records of a list. */
  protected addUnsentResultsToList(entities: T[]): Promise<T[]> {
    return Promise.resolve(entities)
  }

  /** Whether a list says that the learner may not open this record. Its copy then loses all details. */
  protected isClosed = (_entity: T): boolean => false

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

  /** Counts the learner's changes that the server has saved, such as finished lessons. */
  savedChangeCount = 0

  /**
   * Fetches data, and stores it later. If one of the learner's changes was saved in the meantime, the
   * response may be from before that change, so the request is repeated. If repeating fails, the first
   * response is returned, but not stored.
   */
  private async fetchAndStore<Result>(
    fetch: () => Promise<Result>,
    store: (stores: WritableStores, result: Result) => Promise<unknown>,
  ): Promise<Result> {
    const isSameUser = createSameUserCheck()
    const token = stored.get(accessTokenKey)
    /** Another tab can have deleted the copies for the next user. */
    const isSameToken = () => stored.get(accessTokenKey) === token
    const countBefore = this.savedChangeCount
    const result = await fetch()
    if (this.savedChangeCount !== countBefore)
      return this.fetchAndStore(fetch, store).catch(() => result)
    writeWhenIdle(async (stores) => isSameUser() && isSameToken() && store(stores, result))
    return result
  }

  private async requestList(params: Query) {
    const list = this.normalize(await get(this.apiEndpoint, null, params, freshOnly))
    return { ...list, entities: await this.addUnsentResultsToList(list.entities) }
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
    this.logRefreshFailure(key, newer)
    return { ...cached, stale: true, newer }
  }

  async fetchAndCache(queryKey: string, params: Query): Promise<ListResult<T, Meta>> {
    const storeList = async (
      stores: WritableStores,
      { entities, entityIds, meta }: NormalizedList<T, Meta>,
    ) => {
      /**
       * Lists contain shorter records. Merge them into a whole record that is already stored,
       * because opening the record offline needs all its fields.
       */
      const storeListEntity = async (entity: T) => {
        const old = await stores.entities.get([this.entityType, entity.id])
        const keepsDetails = old?.data_source === 'detail' && !this.isClosed(entity)
        const row = keepsDetails
          ? { ...old, data: { ...(old.data as T), ...entity } }
          : this.createRow(entity, 'list')
        await stores.entities.put(row)
      }
      const query: CachedQuery = {
        query_key: queryKey,
        entity_type: this.entityType,
        entity_ids: entityIds,
        meta,
        cached_at: now(),
      }
      await Promise.all([...entities.map(storeListEntity), stores.queries.put(query)])
    }
    const { entities, meta } = await this.fetchAndStore(() => this.requestList(params), storeList)
    return { data: entities, meta, fromCache: false }
  }

  getFromCache(queryKey: string): Promise<ListResult<T, Meta> | null> {
    return this.readCopies(async ({ entities, queries }) => {
      const query = await queries.get(queryKey)
      if (!query) return null
      const rows = await Promise.all(
        query.entity_ids.map((id) => entities.get([this.entityType, id])),
      )
      return {
        data: this.correctRows(rows).map(({ data }) => data),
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

  private runningRefreshes = new Map<
    string,
    { newer: Promise<CacheResult<T>>; isSameUser: () => boolean }
  >()

  /** Starts a refresh, or returns the running one if the page opens again before the response arrives. */
  private refreshOne(kind: Lookup, value: number | string) {
    const key = this.generateCacheKey(kind, value)
    const current = this.runningRefreshes.get(key)
    if (current?.isSameUser()) return current.newer
    const newer = this.fetchOneAndStore(kind, value).finally(() =>
      this.runningRefreshes.delete(key),
    )
    this.runningRefreshes.set(key, { newer, isSameUser: createSameUserCheck() })
    this.logRefreshFailure(key, newer)
    return newer
  }

  getById = (id: number, options?: ReadOptions) => this.getOne('id', id, options)
  getBySlug = (slug: string, options?: ReadOptions) => this.getOne('slug', slug, options)

  /** Fetches a record as the server has it, without the learner's unsent results. */
  protected async requestOne(kind: Lookup, value: number | string, timeout?: number): Promise<T> {
    if (!this.normalizeOne) {
      throw new Error(`normalizeOne function is not provided for ${this.entityType}`)
    }
    const address =
      kind === 'id' ? path`${this.apiEndpoint}/${value}` : path`${this.apiEndpoint}/slug/${value}`
    const record = this.normalizeOne(await get(address, null, undefined, { ...freshOnly, timeout }))
    if (record?.id === undefined) throw new Error(`The answer holds no ${this.entityType}`)
    return this.correctFormat(record)
  }

  async fetchOneAndStore(kind: Lookup, value: number | string): Promise<CacheResult<T>> {
    const data = await this.fetchAndStore(
      async () => this.addUnsentResults(await this.requestOne(kind, value)),
      ({ entities }, entity) => entities.put(this.createRow(entity, 'detail')),
    ).catch(async (failure: unknown) => {
      if (isWithheld(failure)) await this.removeWithheldCopy(kind, value)
      throw failure
    })
    return { data, fromCache: false }
  }

  /** The lists of copies may still contain the record, so the server has to send them again. */
  private async removeWithheldCopy(kind: Lookup, value: number | string) {
    await this.invalidateOne(kind, value)
    await this.markListsStale()
  }

  getOneFromCache(kind: string, value: number | string): Promise<CachedEntity<T> | undefined> {
    if (kind === 'id') {
      return this.readCopies(
        async ({ entities }) => (await this.readRows(entities, [Number(value)]))[0],
        undefined,
      )
    }
    if (kind !== 'slug') return Promise.reject(new Error(`Unknown lookup type: ${kind}`))
    return this.readCopies(
      async ({ entities }) => findBySlug(await this.readAllRows(entities), value),
      undefined,
    )
  }

  protected getCopiesWhere = (test: (entity: T) => boolean): Promise<T[]> =>
    this.readCopies(
      async ({ entities }) =>
        (await this.readAllRows(entities)).map(({ data }) => data).filter(test),
      [],
    )

  async getManyByIds(ids: number[], options: ReadOptions = {}): Promise<CacheResult<T>[]> {
    const { strategy = 'cache-first', ttl = CACHE_TTL_MS } = options
    const uniqueIds = [...new Set(ids)].sort((a, b) => a - b)
    const cached =
      strategy === 'network-only'
        ? []
        : await this.readCopies(({ entities }) => this.readRows(entities, uniqueIds), [])
    const isUsable = (row: CachedEntity) => strategy === 'cache-only' || !isOld(row.updated_at, ttl)
    const usableCopies = cached.filter(isUsable)
    const results = usableCopies.map((row) => ({
      data: row.data,
      fromCache: true,
      stale: isOld(row.updated_at, ttl),
    }))
    const missing = uniqueIds.filter((id) => !usableCopies.some((row) => row.entity_id === id))
    if (!missing.length || strategy === 'cache-only') return results

    try {
      const list = await this.fetchAndStore(
        () => this.requestList({ ids: missing.join(',') }),
        (stores, { entities }) =>
          Promise.all(entities.map((entity) => stores.entities.put(this.createRow(entity)))),
      )
      return [
        ...results,
        ...list.entities.map((data) => ({ data, fromCache: false, stale: false })),
      ]
    } catch (error) {
      console.error(`Failed to fetch entities for ${this.entityType}:`, error)
      return results
    }
  }

  // Removing copies

  async invalidateOne(kind: Lookup, value: number | string) {
    const row = await this.getOneFromCache(kind, value)
    if (!row) return
    await this.writeCopies(({ entities }) => entities.delete([this.entityType, row.entity_id]))
  }

  async invalidateList(params: Query = {}) {
    await this.writeCopies(({ queries }) => queries.delete(this.buildQueryKey(params)))
  }

  /** Removes the cached lists whose keys pass the test. */
  async invalidateListsWhere(test: (queryKey: string) => boolean) {
    await this.writeCopies(async ({ queries }) => {
      const keys = await queries.index('entity_type').getAllKeys(this.entityType)
      await Promise.all(keys.filter(test).map((key) => queries.delete(key)))
    })
  }

  /**
   * Marks the cached lists as stale. They stay available offline, and with a network the server's
   * response replaces them.
   */
  protected async markListsStale() {
    await this.writeCopies(async ({ queries }) => {
      const lists = await queries.index('entity_type').getAll(this.entityType)
      const cached_at = new Date(0).toISOString()
      await Promise.all(lists.map((list) => queries.put({ ...list, cached_at })))
    })
  }

  async invalidateAll() {
    await this.writeCopies(async ({ entities, queries }) => {
      const type = this.entityType
      const entityKeys = await entities.index('entity_type').getAllKeys(type)
      const queryKeys = await queries.index('entity_type').getAllKeys(type)
      for (const key of entityKeys) void entities.delete(key)
      for (const key of queryKeys) void queries.delete(key)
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

  // Updating copies. Each update reads and writes in one transaction, so that parallel updates keep
  // each other's changes. `updated_at` stays, because it tells when the server sent the record.

  async updateCachedEntity(id: number, updater: Updater<T>): Promise<T> {
    // Records can be large, so read only the one with this id.
    const row = IDBKeyRange.only([this.entityType, id])
    const [changed] = await this.edit((rows) => rows, updater, row)
    if (!changed) throw new Error(`Entity ${this.entityType}:${id} not found in cache`)
    return changed
  }

  async updateCachedEntityBySlug(slug: string, updater: Updater<T>): Promise<T> {
    const [changed] = await this.edit(
      (rows) => [findBySlug(rows, slug)].flatMap((r) => r ?? []),
      updater,
    )
    if (!changed) {
      throw new Error(`Entity ${this.entityType} with slug '${slug}' not found in cache`)
    }
    return changed
  }

  updateCachedEntitiesWhere = (test: (entity: T) => boolean, updater: Updater<T>): Promise<T[]> =>
    this.edit((rows) => rows.filter((row) => test(row.data)), updater)

  /**
   * Sets the value at a path such as "units.0.name" and creates missing objects on the way. The
   * function may change `old`, because the database returns a new object each time.
   */
  updateNestedProperty = (id: number, path: string, value: unknown): Promise<T> =>
    this.updateCachedEntity(id, (old) => {
      const steps = path.split('.')
      const last = steps.pop()!
      let target = old as unknown as Record<string, unknown>
      for (const step of steps) target = (target[step] ||= {}) as Record<string, unknown>
      target[last] =
        typeof value === 'function' ? (value as (old: unknown) => unknown)(target[last]) : value
      return old
    })

  private edit = (
    find: (rows: CachedEntity<T>[]) => CachedEntity<T>[],
    updater: Updater<T>,
    keyRange = IDBKeyRange.bound([this.entityType], [this.entityType, []]),
  ): Promise<T[]> =>
    writeDatabase(async ({ entities }) => {
      const rows = this.correctRows(await entities.getAll(keyRange))
      const changed = find(rows).map((row) => ({ ...row, data: applyUpdater(row.data, updater) }))
      await Promise.all(changed.map((row) => entities.put(row)))
      return changed.map((row) => row.data)
    })

  // Access to the database. Failures are only logged, so that the server's responses are returned
  // in any case.

  private createRow = (data: T, data_source?: CachedEntity['data_source']): CachedEntity<T> => ({
    entity_type: this.entityType,
    entity_id: data.id,
    data,
    updated_at: now(),
    ...(data_source && { data_source }),
  })

  private correctRows = (rows: (CachedEntity | undefined)[]): CachedEntity<T>[] =>
    rows.flatMap((row) => (row ? [{ ...row, data: this.correctFormat(row.data as T) }] : []))

  private readAllRows = async (entities: ReadableStores['entities']) =>
    this.correctRows(await entities.index('entity_type').getAll(this.entityType))

  private async readRows(entities: ReadableStores['entities'], ids: number[]) {
    return this.correctRows(await Promise.all(ids.map((id) => entities.get([this.entityType, id]))))
  }

  private async readCopies<R>(
    read: (stores: ReadableStores) => Promise<R>,
    fallback: R,
  ): Promise<R> {
    try {
      return await readDatabase(read)
    } catch (error) {
      console.warn('The offline database could not be read:', error)
      return fallback
    }
  }

  private async writeCopies(write: (stores: WritableStores) => Promise<unknown>) {
    try {
      await writeDatabase(write)
    } catch (error) {
      console.warn('The offline database could not be written:', error)
    }
  }

  private logRefreshFailure(key: string, fetching: Promise<unknown>) {
    fetching.catch((error: unknown) =>
      console.error(`Background refresh for ${key} failed:`, error),
    )
  }
}

/** Finds the row with this slug. A whole record takes precedence over a shorter copy from a list. */
function findBySlug<T extends { slug?: string }>(rows: CachedEntity<T>[], slug: number | string) {
  const matching = rows.filter((row) => row.data.slug === slug)
  return matching.find((row) => row.data_source === 'detail') ?? matching[0]
}
