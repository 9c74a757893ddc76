import { expect, test } from 'vitest'
import { type Cell, canFollow, levels, wordOf } from './grids'

function paths(grid: string[], word: string): Cell[][] {
  const cells = grid.flatMap((letters, row) => Array.from(letters, (_, col) => ({ row, col })))
  return Array.from(word).reduce<Cell[][]>(
    (found, letter, i) =>
      found.flatMap((path) =>
        cells
          .filter((cell) => grid[cell.row]![cell.col] === letter && (!i || canFollow(path, cell)))
          .map((cell) => [...path, cell]),
      ),
    [[]],
  )
}

test('every word can be traced through its grid', () => {
  for (const { grid, targetWords } of levels) {
    for (const { word } of targetWords) {
      const [path] = paths(grid, word)
      expect(path && wordOf(grid, path), word).toBe(word)
    }
  }
})
