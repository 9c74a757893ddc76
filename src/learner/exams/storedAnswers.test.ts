import { expect, test, vi } from 'vitest'
import { readStoredAnswers, storeAnswer } from './storedAnswers'

test('keeps the earlier answers for the next start if the storage is too full for a new one', () => {
  storeAnswer(1, 1, { work: 'first' })
  vi.spyOn(localStorage, 'setItem').mockImplementation((_key, value) => {
    if (value.includes('second')) throw new DOMException('Full', 'QuotaExceededError')
  })
  storeAnswer(1, 2, { work: 'second' })
  expect(readStoredAnswers(1)).toEqual({ 1: { work: 'first' }, 2: { work: 'second' } })
  expect(Object.values(localStorage)).toContain('{"1":{"work":"first"}}')
})
