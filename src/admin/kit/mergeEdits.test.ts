/*
 * Checks that a three-way merge keeps both people's changes and prefers the user's edit where they
 * conflict.
 */
import { expect, test } from 'vitest'
import { mergeEdits } from './mergeEdits'

// Each row gives the original, edited, latest and merged value. In “recordings”, 2 stays deleted,
// and the untouched 3 goes because the latest list lacks it. The edited 5 survives, and the new 4
// comes last.
test.each<[string, unknown, unknown, unknown, unknown]>([
  ['a text', 'old', 'edited', 'latest', 'edited'],
  [
    'translations',
    { vi: { name: 'Trà' }, ja: { name: 'o' }, th: { name: 'x' } },
    { vi: { name: 'Chè' }, ja: { name: 'o' }, hi: { name: 'चाय' } },
    {
      vi: { name: 'Trà', text: 'ấm' },
      ja: { name: 'お茶' },
      th: { name: 'x' },
      hi: { text: 'गर्म' },
    },
    { vi: { name: 'Chè', text: 'ấm' }, ja: { name: 'お茶' }, hi: { name: 'चाय', text: 'गर्म' } },
  ],
  [
    'recordings',
    [{ id: 1, voice: 1 }, { id: 2 }, { id: 3 }, { id: 5 }],
    [{ id: 1, voice: 5 }, { id: 3 }, { id: 5, voice: 1 }, { id: 99 }],
    [{ id: 1, voice: 1, isDefault: true }, { id: 2 }, { id: 4 }],
    [{ id: 1, voice: 5, isDefault: true }, { id: 5, voice: 1 }, { id: 99 }, { id: 4 }],
  ],
  ['ids', ['1', '2'], ['3', '2'], ['1', '2', '4'], ['3', '2', '4']],
])('resolves conflicting changes to %s', (_, original, edited, latest, merged) => {
  expect(mergeEdits(original, edited, latest)).toEqual(merged)
})
