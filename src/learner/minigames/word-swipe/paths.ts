import { type Cell, canFollow } from './grids'

/** Every way through a grid that spells a word. Only tests know them. */
export function pathsOf(grid: string[], word: string): Cell[][] {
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
