import { parentPort, workerData } from 'node:worker_threads'
import { Unzip, UnzipInflate } from 'fflate'
import Papa from 'papaparse'
import { readSheet } from 'read-excel-file/node'

/**
 * Reads an uploaded sheet in a thread of its own, which the server can end: a small file can keep its reader busy for
 * minutes, or lay out more than there is memory for. Posts the rows, or what there is too much of.
 */
const { content, isWorkbook, most } = workerData

/** A small workbook can unpack to any size, whatever it says of itself. */
function isLarge() {
  let announced = 0
  let unpacked = 0
  const unzip = new Unzip((file) => {
    announced += file.originalSize ?? 0
    file.ondata = (_, part) => void (unpacked += part?.length ?? 0)
    file.start()
  })
  unzip.register(UnzipInflate)
  const step = 16_384
  for (let at = 0; at < content.length; at += step) {
    unzip.push(content.subarray(at, at + step))
    if (Math.max(announced, unpacked) > most.bytes) return true
  }
  return false
}

// Any other encoding would bring broken letters into every record.
const readText = () => new TextDecoder('utf-8', { fatal: true }).decode(content)

/** Both leave out the empty rows at the end. */
async function read() {
  if (isWorkbook && isLarge()) return 'bytes'
  const rows = isWorkbook
    ? await readSheet(Buffer.from(content))
    : Papa.parse(readText(), { skipEmptyLines: 'greedy' }).data
  const cells = rows.length * (rows[0]?.length ?? 0)
  // The first row names the columns.
  return rows.length - 1 > most.rows || cells > most.cells ? 'rows' : rows
}

parentPort.postMessage(await read())
