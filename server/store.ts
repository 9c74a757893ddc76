import { existsSync, mkdirSync, rmSync } from 'node:fs'
import { dirname } from 'node:path'
import sqlite from 'node-sqlite3-wasm'

/**
 * The local server's data: one SQLite table, `records`, with a row for each record: its kind ("users"),
 * its id and its fields as JSON, none once it is deleted. A kind is read whole when it is first used and kept in memory.
 */
export interface Row {
  id: number
}

export type Fields<T extends Row> = Omit<T, 'id'> & { id?: number }

export class Table<T extends Row> {
  private readonly rows = new Map<number, T>()
  private readonly removed: ((row: Row) => void)[] = []
  private lastId = 0

  constructor(
    private readonly db: sqlite.Database,
    private readonly kind: string,
  ) {
    for (const row of db.all('SELECT id, data FROM records WHERE kind = ? ORDER BY id', [kind])) {
      this.lastId = row.id as number
      if (row.data) this.keep(JSON.parse(row.data as string) as T)
    }
  }

  private keep(row: T) {
    this.rows.set(row.id, row)
    this.lastId = Math.max(this.lastId, row.id)
    return row
  }

  private write(row: T) {
    const sql = 'INSERT OR REPLACE INTO records (kind, id, data) VALUES (?, ?, ?)'
    this.db.run(sql, [this.kind, row.id, JSON.stringify(row)])
    return this.keep(row)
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

  /** The id stays taken, or the next record would inherit whatever still names this one. */
  remove(id: number): boolean {
    this.db.run('UPDATE records SET data = NULL WHERE kind = ? AND id = ?', [this.kind, id])
    const row = this.rows.get(id)
    if (!row) return false
    this.rows.delete(id)
    for (const followUp of this.removed) followUp(row)
    return true
  }

  /** From now on, `followUp` clears away what belongs to a removed row. */
  onRemove(followUp: (row: T) => void) {
    this.removed.push(followUp as (row: Row) => void)
  }

  /** From now on, removing a row here removes the rows of `below` that name it in their field `key`. */
  owns<Below extends Row>(below: Table<Below>, key: keyof Below) {
    this.onRemove(({ id }) => below.removeWhere((row) => row[key] === id))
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

  /** Fills a feature's tables the first time the server meets the feature. */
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
    // A server that was killed leaves its lock behind, and nobody else uses this file.
    if (existsSync(`${file}.lock`)) rmSync(`${file}.lock`, { recursive: true })
  }
  const db = new sqlite.Database(file)
  // Writes a row without waiting for the disk: an import would hold the server for minutes.
  db.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL')
  return new Store(db)
}
