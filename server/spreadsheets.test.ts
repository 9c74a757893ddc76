import writeXlsxFile from 'write-excel-file/node'
import { expect, test } from 'vitest'
import { readSpreadsheet } from './spreadsheets'

const reasonOf = (file: unknown) =>
  readSpreadsheet(file, 'name').then(
    () => 'read',
    (refusal: { status: number; message: string }) => `${refusal.status} ${refusal.message}`,
  )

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
})
