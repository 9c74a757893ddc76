import { expect, test } from 'vitest'
import { levels, wordOf } from './grids'
import { pathsOf } from './paths'

test('every word can be traced through its grid', () => {
  for (const { grid, targetWords } of levels) {
    for (const { word } of targetWords) {
      const [path] = pathsOf(grid, word)
      expect(path && wordOf(grid, path), word).toBe(word)
    }
  }
})
