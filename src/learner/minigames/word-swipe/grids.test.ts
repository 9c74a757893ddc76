import { expect, test } from 'vitest'
import { levels, readWord } from './grids'
import { findPaths } from './paths'

test('offers a path through the grid for every word to find', () => {
  for (const { grid, targetWords } of levels) {
    for (const { word } of targetWords) {
      const [path] = findPaths(grid, word)
      expect(path && readWord(grid, path), word).toBe(word)
    }
  }
})
