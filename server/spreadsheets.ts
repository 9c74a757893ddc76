import Papa from 'papaparse'
import { readSheet } from 'read-excel-file/node'
import { Refusal } from './http'

/** Some pages read the reason under `error`. */
const refused = (reason: string) => new Refusal(422, reason, { error: reason })

const textOf = (cell: unknown) =>
  (cell instanceof Date ? cell.toISOString().slice(0, 10) : String(cell ?? '')).trim()

async function cellsOf(file: File): Promise<unknown[][]> {
  const content = await file.arrayBuffer()
  if (/\.xlsx$/i.test(file.name)) return readSheet(Buffer.from(content))
  // Any other encoding would bring broken letters into every record.
  const text = new TextDecoder('utf-8', { fatal: true }).decode(content)
  return Papa.parse<string[]>(text, { skipEmptyLines: 'greedy' }).data
}

/**
 * The rows of an uploaded .xlsx or .csv file as texts, by the names in its first row in small letters.
 * Rows without a text in the column `required` are left out. Refuses what can't be read or brings nothing.
 */
export async function readSpreadsheet(
  file: unknown,
  required: string,
): Promise<Record<string, string>[]> {
  if (!(file instanceof File) || !/\.(xlsx|csv)$/i.test(file.name)) {
    throw refused('Chỉ đọc được file .xlsx và .csv')
  }
  const [names = [], ...rows] = await cellsOf(file).catch(() => {
    throw refused('Không đọc được file. File .csv phải được lưu với mã UTF-8.')
  })
  const fields = names.map((name) => textOf(name).toLowerCase())
  const filled = rows
    .map((cells) => Object.fromEntries(fields.map((name, i) => [name, textOf(cells[i])])))
    .filter((row) => row[required])
  if (!filled.length) throw refused(`File không có dòng nào có cột ${required}`)
  return filled
}
