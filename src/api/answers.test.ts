import { expect, test } from 'vitest'
import { pagingOf, readAnswer } from './answers'

const rows = [1, 2, 3]

test.each([
  ['under meta', { meta: { current_page: 2, last_page: 4, per_page: 3, total: 11 } }, 2, 4, 3, 11],
  ['beside the rows, as text', { current_page: '2', per_page: '3', total: '11' }, 2, 4, 3, 11],
  ['without its last page', { pagination: { current_page: 1, per_page: 3, total: 7 } }, 1, 3, 3, 7],
  ['with nothing but the total', { meta: { total: 11 } }, 5, 2, 10, 11],
  ['with no paging at all', {}, 5, 1, 10, 3],
])('the paging of a list %s', (_, paging, current_page, last_page, per_page, total) => {
  const answer = { data: rows, ...paging } as Parameters<typeof pagingOf>[0]
  expect(pagingOf(answer, { page: 5, perPage: 10 })).toEqual({
    current_page,
    last_page,
    per_page,
    total,
  })
})

test('answers that differ a little are read as their types say', () => {
  const row = { id: 1, translations: '[{"en":"Hello"}]' }
  const config = { 1: { region: 'asia' } }
  const answer = {
    data: { 1: row, 4: { id: 4, translations: 'no JSON', config } },
    counts: { 1: 5 },
  }
  expect(readAnswer(answer)).toEqual({
    data: [
      { id: 1, translations: [{ en: 'Hello' }] },
      { id: 4, translations: null, config },
    ],
    counts: { 1: 5 },
  })
  expect(readAnswer(null)).toEqual({})
  const noList = { data: null, meta: null } as unknown as Parameters<typeof pagingOf>[0]
  expect(pagingOf(noList)).toMatchObject({ total: 0, last_page: 1 })
})
