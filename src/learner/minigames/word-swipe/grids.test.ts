import { expect, test } from 'vitest'
import { levels, readWord } from './grids'
import { findPaths } from './paths'

test('contains every target word as a path through the grid', () => {
  for (const { grid, targetWords } of levels) {
    for (const { word } of targetWords) {
      const [path] = findPaths(grid, word)
      expect(path && readWord(grid, path), word).toBe(word)
    }
  }
})
