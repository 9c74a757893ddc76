import { type PointerEvent, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { type Cell, canExtendPath, isSameCell, readWord } from './grids'

interface LetterGridProps {
  grid: string[]
  onWord: (word: string) => void
}

const colors = {
  first: 'border-blue-700 bg-blue-600 text-white',
  last: 'border-green-800 bg-green-700 text-white',
  between: 'border-purple-800 bg-purple-700 text-white',
  none: 'border-line bg-white',
}

/** A point in the grid. Each letter is one unit wide and high. */
interface Point {
  x: number
  y: number
}

/**
 * Returns whether the point is near the middle of a letter. A swipe selects letters only there, because a diagonal
 * swipe also touches the corners of the letters beside it.
 */
const isNearMiddle = ({ x, y }: Point) =>
  Math.hypot(x - Math.floor(x) - 0.5, y - Math.floor(y) - 0.5) < Math.SQRT1_2 / 2

/** Lets the learner select a word by swiping over its letters with the mouse or a finger. */
export function LetterGrid({ grid, onWord }: LetterGridProps) {
  const { t } = useTranslation()
  const columns = grid[0]!.length
  const [path, setPath] = useState<Cell[]>([])
  // A fast finger sends several events before React renders, so a ref holds the latest path.
  const latestPath = useRef<Cell[]>([])
  const updatePath = (cells: Cell[]) => {
    latestPath.current = cells
    setPath(cells)
  }

  const lastPoint = useRef<Point>({ x: 0, y: 0 })
  const getPoint = ({ currentTarget, clientX, clientY }: PointerEvent): Point => {
    const { left, top, width } = currentTarget.getBoundingClientRect()
    const size = width / columns
    return { x: (clientX - left) / size, y: (clientY - top) / size }
  }
  const findCell = ({ x, y }: Point): Cell | undefined => {
    const cell = { row: Math.floor(y), col: Math.floor(x) }
    return grid[cell.row]?.[cell.col] ? cell : undefined
  }
  const startPath = (event: PointerEvent) => {
    if (!event.isPrimary || event.button !== 0) return
    lastPoint.current = getPoint(event)
    const cell = findCell(lastPoint.current)
    if (cell) updatePath([cell])
  }
  const visitPoint = (point: Point) => {
    const cell = findCell(point)
    if (cell && isNearMiddle(point) && canExtendPath(latestPath.current, cell)) {
      updatePath([...latestPath.current, cell])
    }
  }
  const continuePath = (event: PointerEvent) => {
    if (!event.isPrimary || !latestPath.current.length) return
    const start = lastPoint.current
    const end = getPoint(event)
    lastPoint.current = end
    // During a fast swipe, the points of two events are far apart, so also check the points between them.
    const steps = Math.ceil(Math.hypot(end.x - start.x, end.y - start.y) * 10)
    for (let i = 1; i <= steps; i++) {
      const fraction = i / steps
      visitPoint({
        x: start.x + (end.x - start.x) * fraction,
        y: start.y + (end.y - start.y) * fraction,
      })
    }
  }
  const endPath = ({ isPrimary }: PointerEvent) => {
    if (!isPrimary) return
    const cells = latestPath.current
    updatePath([])
    if (cells.length > 1) onWord(readWord(grid, cells))
  }

  const getCellClass = (cell: Cell) => {
    const index = path.findIndex((pathCell) => isSameCell(pathCell, cell))
    if (index < 0) return colors.none
    if (index === 0) return colors.first
    return index === path.length - 1 ? colors.last : colors.between
  }
  return (
    <>
      <div
        lang="en"
        className="mx-auto grid touch-none select-none sideways:row-span-2 sideways:w-[calc(100dvh-6rem)]"
        style={{ gridTemplateColumns: `repeat(${columns}, 1fr)`, maxWidth: `${columns * 3.25}rem` }}
        onPointerDown={startPath}
        onPointerMove={continuePath}
        onPointerUp={endPath}
        onPointerLeave={(event) => event.pointerType === 'mouse' && endPath(event)}
        onPointerCancel={() => updatePath([])}
        onContextMenu={(event) => event.preventDefault()}
      >
        {grid.map((letters, row) =>
          Array.from(letters, (letter, col) => (
            <span
              key={`${row}-${col}`}
              data-row={row}
              data-col={col}
              className={`m-0.5 flex aspect-square items-center justify-center rounded-xl border-2 font-bold ${
                columns > 6 ? 'text-sm' : ''
              } ${getCellClass({ row, col })}`}
            >
              {letter}
            </span>
          )),
        )}
      </div>
      <p className="mt-3 min-h-7 text-center text-lg font-bold low:mt-0">
        {path.length > 0 && (
          <>
            {t('minigames:games.wordSwipe.currentWord')}:{' '}
            <span lang="en">{readWord(grid, path)}</span>
          </>
        )}
      </p>
    </>
  )
}
