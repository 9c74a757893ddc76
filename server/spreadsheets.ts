import { Worker } from 'node:worker_threads'
import writeXlsxFile from 'write-excel-file/node'
import { Refusal, type Request, optionalTexts, parseJson } from './http'

/** Some pages read the reason under `error`. */
const refused = (reason: string) => new Refusal(422, reason, { error: reason })

const textOf = (cell: unknown) =>
  (cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? '')).trim()

/** What one import may bring. More rows would keep the server from everybody else while they are stored. */
const most = { bytes: 10 * 1024 * 1024, rows: 10_000, cells: 200_000 }

const tooLarge = () => refused('File không được vượt quá 10MB')
const tooMany = () => refused('Dữ liệu có quá nhiều dòng hoặc cột')

export function checkRows(rows: unknown[]) {
  if (rows.length > most.rows) throw tooMany()
}

async function cellsOf(file: File): Promise<unknown[][]> {
  if (file.size > most.bytes) throw tooLarge()
  const content = new Uint8Array(await file.arrayBuffer())
  const reader = new Worker('./server/sheetReader.mjs', {
    workerData: { content, isWorkbook: /\.xlsx$/i.test(file.name), most },
    resourceLimits: { maxOldGenerationSizeMb: 256 },
  })
  const timer = setTimeout(() => void reader.terminate(), 10_000)
  return new Promise<unknown[][]>((resolve, reject) => {
    reader.on('message', (read: unknown[][] | 'bytes' | 'rows') => {
      if (typeof read !== 'string') resolve(read)
      else reject(read === 'bytes' ? tooLarge() : tooMany())
    })
    reader.on('error', (failure: NodeJS.ErrnoException) =>
      reject(failure.code === 'ERR_WORKER_OUT_OF_MEMORY' ? tooMany() : failure),
    )
    reader.on('exit', () => reject(tooMany()))
  }).finally(() => clearTimeout(timer))
}

/**
 * The rows of an uploaded .xlsx or .csv file as texts, by the names in its first row in small letters.
 * Rows without a text in the column `required`, or without any, are left out. Refuses what can't be read or
 * brings nothing.
 */
export async function readSpreadsheet(
  file: unknown,
  required?: string,
): Promise<Record<string, string>[]> {
  if (!(file instanceof File) || !/\.(xlsx|csv)$/i.test(file.name)) {
    throw refused('Chỉ đọc được file .xlsx và .csv')
  }
  const [names = [], ...rows] = await cellsOf(file).catch((reason) => {
    if (reason instanceof Refusal) throw reason
    throw refused('Không đọc được file. File .csv phải được lưu với mã UTF-8.')
  })
  const fields = names.map((name) => textOf(name).toLowerCase())
  return filledRows(
    rows.map((cells) => Object.fromEntries(fields.map((name, i) => [name, textOf(cells[i])]))),
    required,
  )
}

function filledRows(rows: Record<string, string>[], required?: string) {
  const filled = rows.filter((row) => (required ? row[required] : Object.values(row).some(Boolean)))
  if (!filled.length) {
    throw refused(`File không có dòng nào${required ? ` có cột ${required}` : ''}`)
  }
  return filled
}

/**
 * What a .json file holds, which has to be an array of objects, perhaps under the name "items". Their fields `names`
 * are texts, where they are there.
 */
export async function readJsonArray(file: unknown, ...names: string[]): Promise<object[]> {
  if (file instanceof File && file.size > most.bytes) throw tooLarge()
  const content: unknown =
    file instanceof File
      ? await file
          .text()
          .then(parseJson)
          .catch(() => null)
      : null
  const sent = (content as { items?: unknown } | null)?.items ?? content
  if (!Array.isArray(sent)) throw refused('File JSON phải chứa một mảng')
  checkRows(sent)
  for (const row of sent) optionalTexts(row ?? {}, ...names)
  return sent.map((row: object | null) => row ?? {})
}

/** The same rows from a .json file. */
export const readJsonRows = async (file: unknown, required?: string) =>
  filledRows(
    (await readJsonArray(file)).map((row) =>
      Object.fromEntries(Object.entries(row).map(([name, value]) => [name, textOf(value)])),
    ),
    required,
  )

/** Answers with a workbook to be saved, whose first row names the columns. */
export async function sendSpreadsheet(c: Request, name: string, rows: string[][]) {
  const workbook = await writeXlsxFile(rows).toBuffer()
  return c.body(new Uint8Array(workbook), 200, {
    'Content-Type': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
    'Content-Disposition': `attachment; filename="${name}"`,
  })
}
