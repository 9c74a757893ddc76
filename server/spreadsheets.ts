import { fork } from 'node:child_process'
import writeXlsxFile from 'write-excel-file/node'
import type { z } from 'zod'
import { Refusal, type Context, parseJson } from './http'
import { type Entry, fileError, readEntry } from './importedEntries'

const cellText = (cell: unknown) =>
  (cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? '')).trim()

/** The limits for one import. Storing more rows would block the server for all other users. */
const limits = { bytes: 10 * 1024 * 1024, rows: 10_000, cells: 200_000 }

const fileTooLarge = () => fileError('File không được vượt quá 10MB')
const tooMuchData = () => fileError('Dữ liệu có quá nhiều dòng hoặc cột')
const lineFaults = {
  quotes: 'thừa hoặc thiếu dấu ngoặc kép (")',
  cells:
    'nhiều ô hơn dòng tiêu đề. Ô có dấu phẩy hoặc dấu chấm phẩy phải nằm trong dấu ngoặc kép (")',
}

/** The message of `sheetReader.mjs`: the rows, the exceeded limit, or the first invalid line. */
type ReaderResult =
  | unknown[][]
  | 'bytes'
  | 'rows'
  | { line: number; fault: keyof typeof lineFaults }

export function checkRowCount(rows: unknown[]) {
  if (rows.length > limits.rows) throw tooMuchData()
}

async function readCells(file: File): Promise<unknown[][]> {
  if (file.size > limits.bytes) throw fileTooLarge()
  const content = new Uint8Array(await file.arrayBuffer())
  const reader = fork('server/sheetReader.mjs', {
    execArgv: ['--max-old-space-size=256'],
    serialization: 'advanced',
    stdio: 'ignore',
  })
  reader.send({ content, isWorkbook: /\.xlsx$/i.test(file.name), limits })
  // On a busy machine, the start of the process alone can take 10 seconds.
  const timer = setTimeout(() => void reader.kill(), 60_000)
  return new Promise<unknown[][]>((resolve, reject) => {
    reader.on('message', (result: ReaderResult) => {
      if (result === 'bytes') reject(fileTooLarge())
      else if (result === 'rows') reject(tooMuchData())
      else if (Array.isArray(result)) resolve(result)
      else reject(fileError(`Dòng ${result.line}: ${lineFaults[result.fault]}`))
    })
    reader.on('error', reject)
    // The process has ended without sending any rows. With exit code 1, it couldn't read the file. Otherwise, the timer
    // has stopped it, or it had too little memory.
    reader.on('exit', (code) => reject(code === 1 ? new Error('Unreadable file') : tooMuchData()))
  }).finally(() => {
    clearTimeout(timer)
    reader.kill()
  })
}

/**
 * Reads the rows of an uploaded .xlsx or .csv file, also the empty ones. The first row contains the column names, which
 * become lowercase.
 */
export async function readAllRows(file: unknown): Promise<Record<string, string>[]> {
  if (!(file instanceof File) || !/\.(xlsx|csv)$/i.test(file.name)) {
    throw fileError('Chỉ đọc được file .xlsx và .csv')
  }
  const [columnNames = [], ...rows] = await readCells(file).catch((reason) => {
    if (reason instanceof Refusal) throw reason
    throw fileError('Không đọc được file. File .csv phải được lưu với mã UTF-8.')
  })
  const fieldNames = columnNames.map((name) => cellText(name).toLowerCase())
  return rows.map((cells) =>
    Object.fromEntries(fieldNames.map((name, i) => [name, cellText(cells[i])])),
  )
}

/** Reads the rows of an uploaded .xlsx or .csv file, and leaves out those that `removeRowsWithoutText` removes. */
export const readSpreadsheet = async (file: unknown, requiredColumn?: string) =>
  removeRowsWithoutText(await readAllRows(file), requiredColumn)

/** Removes rows that are empty or have no text in `requiredColumn`. Refuses the file if no row is left. */
export function removeRowsWithoutText(rows: Record<string, string>[], requiredColumn?: string) {
  const filled = rows.filter((row) =>
    requiredColumn ? row[requiredColumn] : Object.values(row).some(Boolean),
  )
  if (!filled.length) {
    throw fileError(`File không có dòng nào${requiredColumn ? ` có cột ${requiredColumn}` : ''}`)
  }
  return filled
}

/** Refuses any encoding but UTF-8. Otherwise, the text would be stored with wrong letters. */
export async function readText(file: File): Promise<string> {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(await file.arrayBuffer())
  } catch {
    throw fileError('File phải được lưu với mã UTF-8')
  }
}

/** Returns the content of an uploaded JSON file, or null if there is no such file or the file isn't valid. */
export async function readJsonFile(file: unknown): Promise<unknown> {
  if (!(file instanceof File)) return null
  const text = await readText(file)
  try {
    return parseJson(text)
  } catch {
    return null
  }
}

/**
 * Reads an array of objects from a .json file, also if the array is in a field "items". Refuses the whole file if one of
 * the objects has a missing or invalid field.
 */
export async function readJsonArray<Fields extends z.ZodRawShape>(
  file: unknown,
  fields: Fields,
): Promise<Entry<Fields>[]> {
  if (file instanceof File && file.size > limits.bytes) throw fileTooLarge()
  const content = (await readJsonFile(file)) as { items?: unknown } | null
  const items = content?.items ?? content
  if (!Array.isArray(items) || !items.length) {
    throw fileError('File phải là JSON hợp lệ và chứa một mảng có dữ liệu')
  }
  checkRowCount(items)
  return items.map((item, i) => readEntry(item, fields, `Mục ${i + 1}`))
}

/** Reads rows from a .json file, in the same format as `readSpreadsheet`. */
export const readJsonRows = async (file: unknown, requiredColumn?: string) =>
  removeRowsWithoutText(
    (await readJsonArray(file, {})).map((row) =>
      Object.fromEntries(Object.entries(row).map(([name, value]) => [name, cellText(value)])),
    ),
    requiredColumn,
  )

/** Responds with a workbook to download. The first row contains the column names. */
export async function sendSpreadsheet(c: Context, name: string, rows: string[][]) {
  const workbook = await writeXlsxFile(rows).toBuffer()
  return c.body(new Uint8Array(workbook), 200, {
    'Content-Type': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    'Content-Disposition': `attachment; filename="${name}"`,
  })
}
