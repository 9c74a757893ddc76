import { once } from 'node:events'
import { Unzip, UnzipInflate } from 'fflate'
import Papa from 'papaparse'
import { readSheet } from 'read-excel-file/node'

/**
 * Reads an uploaded spreadsheet in a separate process, which the server can stop: even a small file can take minutes
 * or fill the memory. A thread isn't enough, because some versions of Node.js end the whole process when a thread has
 * filled its memory. Sends the rows, or the name of the limit that the file exceeds, or the first invalid line and its
 * fault: wrong quotation marks, or more cells than there are columns.
 */
const [{ content, isWorkbook, limits }] = await once(process, 'message')

/** Unpacks the workbook to measure its size: the size that the file claims can be wrong. */
function isTooLargeUnpacked() {
  let claimedSize = 0
  let actualSize = 0
  const unzip = new Unzip((file) => {
    claimedSize += file.originalSize ?? 0
    file.ondata = (_, unpacked) => {
      actualSize += unpacked?.length ?? 0
    }
    file.start()
  })
  unzip.register(UnzipInflate)
  const partLength = 16_384
  for (let start = 0; start < content.length; start += partLength) {
    unzip.push(content.subarray(start, start + partLength))
    if (Math.max(claimedSize, actualSize) > limits.bytes) return true
  }
  return false
}

// Fail on any encoding but UTF-8. Otherwise, text in another encoding would be stored with wrong letters.
const readText = () => new TextDecoder('utf-8', { fatal: true }).decode(content)

/** Keeps empty rows between others, so that an import can say in which row of the file an error is. */
function readCsv() {
  const wholeText = readText()
  const text = wholeText.replace(/^[\s,;]*\n/, '') // spreadsheet programs write an empty row as ",,"
  // The parser would expect the first line end in the whole file, but a file can contain both "\r\n" and "\n".
  const newline = text.includes('\n') ? '\n' : '\r'
  // With empty rows, the parser would choose a wrong delimiter.
  const { data, meta } = Papa.parse(text, { newline, preview: 1, skipEmptyLines: 'greedy' })
  const columnCount = data[0]?.length ?? 0
  // The texts of a single column can contain commas.
  const delimiter = columnCount > 1 ? meta.delimiter : Papa.UNIT_SEP
  const { data: rows, errors } = Papa.parse(text, { newline, delimiter })
  // After a stray quotation mark, the parser returns the rest of the file as one cell. If a text with a comma has no
  // quotation marks, the parser returns two cells.
  const wrongQuotes = errors.find(({ type }) => type === 'Quotes')
  const invalidRow =
    wrongQuotes?.row ??
    rows.findIndex((cells) => cells.slice(columnCount).some((cell) => cell.trim()))
  if (invalidRow >= 0) {
    const skippedText = wholeText.slice(0, wholeText.length - text.length)
    const textBefore = skippedText + [...rows.slice(0, invalidRow), ''].join('\n')
    return { line: textBefore.split(/\r\n?|\n/).length, fault: wrongQuotes ? 'quotes' : 'cells' }
  }
  return rows.slice(0, rows.findLastIndex((cells) => cells.some((cell) => cell.trim())) + 1)
}

/** Skips empty rows above the column names. */
async function readWorkbook() {
  const rows = await readSheet(Buffer.from(content))
  const firstRow = rows.findIndex((cells) => cells.some((cell) => String(cell ?? '').trim()))
  return rows.slice(Math.max(0, firstRow))
}

async function read() {
  if (isWorkbook && isTooLargeUnpacked()) return 'bytes'
  const rows = isWorkbook ? await readWorkbook() : readCsv()
  if (!Array.isArray(rows)) return rows
  const cells = rows.length * (rows[0]?.length ?? 0)
  // The first row contains the column names and doesn't count.
  return rows.length - 1 > limits.rows || cells > limits.cells ? 'rows' : rows
}

process.send(await read())
process.channel.ref() // keeps this process running until the server has received the rows and stops it
