import { expect, test } from 'vitest'
import { type PagedResponse, parseJsonField, toArray, readPaging } from './responses'

const rows = [1, 2, 3]

test.each([
  ['under meta', { meta: { current_page: 2, last_page: 4, per_page: 3, total: 11 } }, 2, 4, 3, 11],
  ['beside the rows, as text', { current_page: '2', per_page: '3', total: '11' }, 2, 4, 3, 11],
  ['without its last page', { pagination: { current_page: 1, per_page: 3, total: 7 } }, 1, 3, 3, 7],
  ['with nothing but the total', { meta: { total: 11 } }, 5, 2, 10, 11],
  ['with no paging at all', {}, 5, 1, 10, 3],
])(
  'reads or calculates the paging of a list: %s',
  (_, paging, current_page, last_page, per_page, total) => {
    const response = { data: rows, ...paging } as Parameters<typeof readPaging>[0]
    expect(readPaging(response, { page: 5, perPage: 10 })).toEqual({
      current_page,
      last_page,
      per_page,
      total,
    })
  },
)

test('returns an array for lists that the server sends as an object or not at all', () => {
  const objectWithRows = { 1: { id: 1 }, 4: { id: 4 } } as unknown as { id: number }[]
  expect(toArray(objectWithRows)).toEqual([{ id: 1 }, { id: 4 }])
  for (const emptyList of [null, undefined, {}, { id: 7 }])
    expect(toArray(emptyList as null)).toEqual([])
  expect(readPaging({ data: null } as unknown as PagedResponse<unknown>)).toMatchObject({
    total: 0,
    last_page: 1,
  })
})

test('parses a field that contains JSON text, and returns null if it is invalid', () => {
  const hello = [{ en: 'Hello' }]
  expect(
    [hello, '[{"en":"Hello"}]', 'no JSON', '7', '', null].map((field) => parseJsonField(field)),
  ).toEqual([hello, hello, null, null, null, null])
})
