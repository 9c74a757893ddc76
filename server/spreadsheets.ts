import { Unzip, UnzipInflate, strFromU8 } from 'fflate'
import Papa from 'papaparse'
import { readSheet } from 'read-excel-file/node'
import writeXlsxFile from 'write-excel-file/node'
import { Refusal, type Request } from './http'

/** Some pages read the reason under `error`. */
const refused = (reason: string) => new Refusal(422, reason, { error: reason })

const textOf = (cell: unknown) =>
  (cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? '')).trim()

const largest = 10 * 1024 * 1024

function checkSize(size: number) {
  if (size > largest) throw refused('File không được vượt quá 10MB')
}

function checkArea(rows: number, columns: number) {
  if (columns > 256 || rows * columns > 1_000_000) {
    throw refused('Bảng tính có quá nhiều dòng hoặc cột')
  }
}

/** A sheet is laid out up to its farthest cell, however little stands in between. */
function checkSheet(part: string) {
  if (!part.includes('sheetData')) return
  let [rows, columns] = [1, 1]
  for (const [, place = ''] of part.matchAll(/(?<!xmlns:)\br\s*=\s*["']([^"']*)/g)) {
    const [, letters = '', row = Infinity] = /^([A-Z]*)(\d+)$/.exec(place) ?? []
    let column = 0
    for (const letter of letters) column = 26 * column + letter.charCodeAt(0) - 64
    rows = Math.max(rows, Number(row))
    columns = Math.max(columns, column)
  }
  checkArea(rows, columns)
}

/** A small workbook can unpack to any size, whatever it says of itself. */
function checkWorkbook(workbook: Uint8Array) {
  let announced = 0
  let unpacked = 0
  const parts: string[] = []
  const unzip = new Unzip((file) => {
    const place = parts.push('') - 1
    announced += file.originalSize ?? 0
    file.ondata = (_, part) => {
      unpacked += part?.length ?? 0
      parts[place] += strFromU8(part ?? new Uint8Array(), true)
    }
    file.start()
  })
  unzip.register(UnzipInflate)
  const step = 16_384
  for (let at = 0; at < workbook.length; at += step) {
    unzip.push(workbook.subarray(at, at + step))
    checkSize(Math.max(announced, unpacked))
  }
  parts.forEach(checkSheet)
}

async function cellsOf(file: File): Promise<unknown[][]> {
  checkSize(file.size)
  const content = await file.arrayBuffer()
  if (/\.xlsx$/i.test(file.name)) {
    checkWorkbook(new Uint8Array(content))
    return readSheet(Buffer.from(content))
  }
  // Any other encoding would bring broken letters into every record.
  const text = new TextDecoder('utf-8', { fatal: true }).decode(content)
  return Papa.parse<string[]>(text, { skipEmptyLines: 'greedy' }).data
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
  checkArea(rows.length, names.length)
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

/** What a .json file holds, which has to be an array of objects, perhaps under the name "items". */
export async function readJsonArray(file: unknown): Promise<object[]> {
  if (file instanceof File) checkSize(file.size)
  const content: unknown =
    file instanceof File
      ? await file
          .text()
          .then(JSON.parse)
          .catch(() => null)
      : null
  const sent = (content as { items?: unknown } | null)?.items ?? content
  if (!Array.isArray(sent)) throw refused('File JSON phải chứa một mảng')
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
