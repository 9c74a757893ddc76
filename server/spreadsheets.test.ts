import { strFromU8, strToU8, unzipSync, zipSync } from 'fflate'
import writeXlsxFile from 'write-excel-file/node'
import { expect, test } from 'vitest'
import { readSpreadsheet } from './spreadsheets'

const reasonOf = (file: unknown) =>
  readSpreadsheet(file, 'name').then(
    () => 'read',
    (refusal: { status: number; message: string }) => `${refusal.status} ${refusal.message}`,
  )

/** A workbook whose only cell stands somewhere else. */
async function workbookWith(place: string) {
  const parts = unzipSync(new Uint8Array(await writeXlsxFile([['name']]).toBuffer()))
  const sheet = 'xl/worksheets/sheet1.xml'
  const text = strFromU8(parts[sheet]!)
    .replace('<row r="1">', '<row>')
    .replace('"A1"', `"${place}"`)
  return new File([zipSync({ ...parts, [sheet]: strToU8(text) })], 'a.xlsx')
}

test('reads the rows of .xlsx and .csv files by the names of their columns', async () => {
  const workbook = await writeXlsxFile([
    ['Name', null, 'level'],
    ['Trời mưa', 'stray', 2],
    [null, null, 3],
  ]).toBuffer()
  expect(await readSpreadsheet(new File([new Uint8Array(workbook)], 'a.XLSX'), 'name')).toEqual([
    { name: 'Trời mưa', '': 'stray', level: '2' },
  ])

  const text = '\uFEFFname;meaning\r\n"Rain; or snow";Trời mưa\r\n\r\n'
  expect(await readSpreadsheet(new File([text], 'a.csv'), 'name')).toEqual([
    { name: 'Rain; or snow', meaning: 'Trời mưa' },
  ])
})

test('says why a file can’t be taken', async () => {
  expect(await reasonOf(new File(['name\nRain'], 'a.xls'))).toMatch('422 Chỉ đọc được')
  expect(await reasonOf(undefined)).toMatch('422 Chỉ đọc được')
  expect(await reasonOf(new File(['no workbook'], 'a.xlsx'))).toMatch('422 Không đọc được')
  expect(await reasonOf(new File([new Uint8Array([110, 250, 10])], 'a.csv'))).toMatch('UTF-8')
  expect(await reasonOf(new File(['word\nRain'], 'a.csv'))).toMatch('cột name')
  // Laid out, it would fill the memory.
  const wide = `${'name,'.repeat(20_000)}\n${'a\n'.repeat(20_000)}`
  expect(await reasonOf(new File([wide], 'a.csv'))).toMatch('quá nhiều dòng hoặc cột')
  for (const place of ['XFD1', 'XFD1048576', 'A1e9']) {
    expect(await reasonOf(await workbookWith(place)), place).toMatch('quá nhiều dòng hoặc cột')
  }
})
