/*
 * Tests the reading of uploads from end to end: each case builds a file in memory, passes it to
 * `readSpreadsheet` or `readJsonRows`, and compares the rows or the text of the refusal.
 * Spreadsheets go through the real reader process, so the limits and the exit codes of that
 * process are tested too.
 */
import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import writeXlsxFile from 'write-excel-file/node'
import { expect, test, vi } from 'vitest'
import { readJsonRows, readSpreadsheet } from './spreadsheets'

/**
 * Turns both outcomes into text, so a file that is read by mistake shows up as "read" in the
 * failed comparison.
 */
const reasonOf = (file: unknown) =>
  readSpreadsheet(file, 'name').then(
    () => 'read',
    (refusal: { status: number; message: string }) => `${refusal.status} ${refusal.message}`,
  )

/** Creates a workbook with column names and one row, and adds `end` to the XML of its sheet. */
async function workbookWith(end: string) {
  const workbook = await writeXlsxFile([['name'], ['Rain']]).toBuffer()
  const parts = unzipSync(new Uint8Array(workbook))
  const sheet = 'xl/worksheets/sheet1.xml'
  // Puts `end` after the last row but inside the sheet data, where a reader expects further rows.
  const text = strFromU8(parts[sheet]!).replace('</sheetData>', `${end}</sheetData>`)
  return new File([zipSync({ ...parts, [sheet]: strToU8(text) })], 'a.xlsx')
}
const cellAt = (place: string, content = '') => `<row><c r="${place}">${content}</c></row>`

test('reads the rows of .xlsx and .csv files by the names of their columns', async () => {
  const workbook = await writeXlsxFile([
    [null],
    ['Name', null, 'level'],
    ['Trời mưa', 'stray', 2],
    [null, null, 3],
  ]).toBuffer()
  // The empty first row is skipped, a column without a name gets the key "", and the last row is
  // dropped because its name is empty.
  expect(await readSpreadsheet(new File([new Uint8Array(workbook)], 'a.XLSX'), 'name')).toEqual([
    { name: 'Trời mưa', '': 'stray', level: '2' },
  ])

  const text = '\uFEFF;\r\nname;meaning\r\n"Rain; or snow";Trời mưa\r\n\r\n'
  expect(await readSpreadsheet(new File([text], 'a.csv'), 'name')).toEqual([
    { name: 'Rain; or snow', meaning: 'Trời mưa' },
  ])
  // With a single column, the comma belongs to the text. Rows are split at "\n", and trimming the
  // cells removes the "\r" that is left.
  const mixedLineEnds = 'name\r\nRain, snow\nWind\r\n'
  expect(await readSpreadsheet(new File([mixedLineEnds], 'a.csv'), 'name')).toEqual([
    { name: 'Rain, snow' },
    { name: 'Wind' },
  ])
})

test('explains why a file can’t be read', async () => {
  expect(await reasonOf(new File(['name\nRain'], 'a.xls'))).toMatch('422 Chỉ đọc được')
  expect(await reasonOf(undefined)).toMatch('422 Chỉ đọc được')
  expect(await reasonOf(new File(['no workbook'], 'a.xlsx'))).toMatch('422 Không đọc được')
  // The byte 250 can't occur in UTF-8, so the strict decoder throws.
  expect(await reasonOf(new File([new Uint8Array([110, 250, 10])], 'a.csv'))).toMatch('UTF-8')
  expect(await reasonOf(new File(['word\nRain'], 'a.csv'))).toMatch('cột name')
  const rowFaults = { '"Yes" she said': 'thừa hoặc thiếu', 'Yes, she said': 'nhiều ô hơn' }
  for (const [text, fault] of Object.entries(rowFaults)) {
    const file = new File([`\nname,meaning\n"Rain\nSnow",mưa\n${text},vâng\nWind,gió\n`], 'a.csv')
    expect(await reasonOf(file)).toMatch(`Dòng 5: ${fault}`)
  }
})

test('refuses files with too many rows or columns', async () => {
  const names = `${'name,'.repeat(20_000)}\n`
  // All these files are small in bytes, so the row and cell limits must catch them. The first has
  // only 5,001 rows, but with 20,001 columns that makes about 100 million cells.
  const files = {
    'many columns': new File([names, 'a\n'.repeat(5000)], 'a.csv'),
    'many rows': new File(['name\n', 'a\n'.repeat(500_000)], 'a.csv'),
    'a far row': await workbookWith(cellAt('A1048576', '<v>1</v>')),
    'a far cell': await workbookWith(cellAt('XFD1048576', '<v>1</v>')),
    'a row beyond all sheets': await workbookWith(cellAt('A1e9')),
  }
  for (const [name, file] of Object.entries(files)) {
    expect(await reasonOf(file), name).toMatch('quá nhiều dòng hoặc cột')
  }
  const items = JSON.stringify(Array.from({ length: 10_001 }, () => ({ name: 'a' })))
  await expect(readJsonRows(new File([items], 'a.json'))).rejects.toThrow('quá nhiều dòng')

  // Empty rows at the end don't count.
  expect(await reasonOf(await workbookWith(cellAt('XFD1048576')))).toBe('read')
  expect(await reasonOf(new File(['name,a\nRain,\n', ',\n'.repeat(20_000)], 'a.csv'))).toBe('read')
})

test('stops reading a workbook that takes too long', async () => {
  // Unpacked, this is about 4 MB, which is below the size limit, so the workbook gets as far as
  // the slow parsing.
  const busy = await workbookWith(`<row ${'a="" '.repeat(800_000)}/>`)
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const reason = reasonOf(busy)
  // The timer starts only after the file's content has been read and the process has been forked.
  // Running the timers earlier would stop nothing.
  await vi.waitFor(() => expect(vi.getTimerCount()).toBe(1), 10_000)
  // Ends the 60 seconds at once. The killed process has no exit code 1, so the refusal is about
  // too much data and not about an unreadable file.
  vi.runAllTimers()
  vi.useRealTimers()
  expect(await reason).toMatch('quá nhiều')
})
