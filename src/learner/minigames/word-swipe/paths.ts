import { type Cell, canExtendPath } from './grids'

/** Finds every path through the grid that spells the word. Only tests use this function. */
export function findPaths(grid: string[], word: string): Cell[][] {
  const cells = grid.flatMap((letters, row) => Array.from(letters, (_, col) => ({ row, col })))
  const findNextCells = (path: Cell[], letter: string) =>
    cells.filter(
      (cell) =>
        grid[cell.row]![cell.col] === letter && (path.length === 0 || canExtendPath(path, cell)),
    )
  let paths: Cell[][] = [[]]
  for (const letter of word) {
    paths = paths.flatMap((path) => findNextCells(path, letter).map((cell) => [...path, cell]))
  }
  return paths
}
