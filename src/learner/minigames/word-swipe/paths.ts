import { type Cell, canExtendPath } from './grids'

/** Finds every path through the grid that spells the word. Only tests use this function. */
export function findPaths(grid: string[], word: string): Cell[][] {
  const cells = grid.flatMap((letters, row) => Array.from(letters, (_, col) => ({ row, col })))
  return Array.from(word).reduce<Cell[][]>(
    (paths, letter, i) =>
      paths.flatMap((path) =>
        cells
          .filter(
            (cell) => grid[cell.row]![cell.col] === letter && (!i || canExtendPath(path, cell)),
          )
          .map((cell) => [...path, cell]),
      ),
    [[]],
  )
}
