import { existsSync, mkdirSync, rmSync } from 'node:fs'
import { dirname } from 'node:path'
import sqlite from 'node-sqlite3-wasm'

/**
 * A record. All records are in one SQLite table, `records`, with their kind (such as "users"), their id and their
 * fields as JSON. `Table` reads all records of one kind into memory.
 */
export interface Row {
  id: number
}

export type Fields<T extends Row> = Omit<T, 'id'> & { id?: number }

export class Table<T extends Row> {
  private readonly rows = new Map<number, T>()
  private readonly removalListeners: ((row: Row) => void)[] = []
  private lastId = 0

  constructor(
    private readonly db: sqlite.Database,
    private readonly kind: string,
  ) {
    for (const row of db.all('SELECT id, data FROM records WHERE kind = ? ORDER BY id', [kind])) {
      this.lastId = row.id as number
      if (row.data) this.keepInMemory(JSON.parse(row.data as string) as T)
    }
  }

  private keepInMemory(row: T) {
    this.rows.set(row.id, row)
    this.lastId = Math.max(this.lastId, row.id)
    return row
  }

  private write(row: T) {
    const sql = 'INSERT OR REPLACE INTO records (kind, id, data) VALUES (?, ?, ?)'
    this.db.run(sql, [this.kind, row.id, JSON.stringify(row)])
    return this.keepInMemory(row)
  }

  all = (): T[] => [...this.rows.values()]
  get = (id: number): T | undefined => this.rows.get(id)
  find = (test: (row: T) => boolean): T | undefined => this.all().find(test)
  filter = (test: (row: T) => boolean): T[] => this.all().filter(test)

  insert(fields: Fields<T>): T {
    return this.write({ ...fields, id: fields.id ?? this.lastId + 1 } as T)
  }

  update(id: number, changes: Partial<T>): T | undefined {
    const row = this.rows.get(id)
    return row && this.write({ ...row, ...changes, id })
  }

  /** Removes a row. No new row gets its id, because references to the removed row would then lead to the new one. */
  remove(id: number): boolean {
    this.db.run('UPDATE records SET data = NULL WHERE kind = ? AND id = ?', [this.kind, id])
    const row = this.rows.get(id)
    if (!row) return false
    this.rows.delete(id)
    for (const cleanUp of this.removalListeners) cleanUp(row)
    return true
  }

  /** Calls `cleanUp` after each removal of a row. */
  onRemove(cleanUp: (row: T) => void) {
    this.removalListeners.push(cleanUp as (row: Row) => void)
  }

  /** When a row of this table is removed, also removes the rows of `children` that have its id in `key`. */
  owns<Child extends Row>(children: Table<Child>, key: keyof Child) {
    this.onRemove(({ id }) => children.removeWhere((row) => row[key] === id))
  }

  removeWhere(test: (row: T) => boolean) {
    for (const row of this.filter(test)) this.remove(row.id)
  }
}

export class Store {
  private readonly tables = new Map<string, unknown>()

  constructor(private readonly db: sqlite.Database) {
    db.exec(
      'CREATE TABLE IF NOT EXISTS records (kind TEXT, id INTEGER, data TEXT, PRIMARY KEY (kind, id))',
    )
  }

  table<T extends Row>(kind: string): Table<T> {
    const table = (this.tables.get(kind) as Table<T> | undefined) ?? new Table<T>(this.db, kind)
    this.tables.set(kind, table)
    return table
  }

  /** Adds a feature's initial data, unless the database has it already. */
  seedOnce(feature: string, seed: () => void) {
    const seeded = this.table<Row & { feature: string }>('seeded')
    if (seeded.find((row) => row.feature === feature)) return
    this.db.exec('BEGIN')
    seed()
    seeded.insert({ feature })
    this.db.exec('COMMIT')
  }

  close = () => this.db.close()
}

export function openStore(file: string): Store {
  if (file !== ':memory:') {
    mkdirSync(dirname(file), { recursive: true })
    // A killed server leaves its lock behind. The lock can be deleted, because no other server uses this database.
    if (existsSync(`${file}.lock`)) rmSync(`${file}.lock`, { recursive: true })
  }
  const db = new sqlite.Database(file)
  // Don't wait for the disk after each row: an import would otherwise block the server for minutes.
  db.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL')
  return new Store(db)
}
