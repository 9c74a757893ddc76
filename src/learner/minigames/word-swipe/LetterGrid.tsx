import { type PointerEvent, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { type Cell, canFollow, isSame, wordOf } from './grids'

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

/** A place in the grid, counted in letters from its corner. */
interface Place {
  x: number
  y: number
}

/**
 * A letter on the way counts near its middle only: half as far as the line between two diagonal letters passes
 * their neighbours. So a finger may stray as far from that line as from the middle of a letter it wants.
 */
const isNearMiddle = ({ x, y }: Place) =>
  Math.hypot(x - Math.floor(x) - 0.5, y - Math.floor(y) - 0.5) < Math.SQRT1_2 / 2

/** Letters to trace a word through, with the mouse or a finger. */
export function LetterGrid({ grid, onWord }: LetterGridProps) {
  const { t } = useTranslation()
  const columns = grid[0]!.length
  const [path, setPath] = useState<Cell[]>([])
  // A quick finger moves on before the screen is drawn.
  const newest = useRef<Cell[]>([])
  const trace = (cells: Cell[]) => {
    newest.current = cells
    setPath(cells)
  }

  const last = useRef<Place>({ x: 0, y: 0 })
  const placeOf = ({ currentTarget, clientX, clientY }: PointerEvent): Place => {
    const { left, top, width } = currentTarget.getBoundingClientRect()
    const size = width / columns
    return { x: (clientX - left) / size, y: (clientY - top) / size }
  }
  const cellAt = ({ x, y }: Place): Cell | undefined => {
    const cell = { row: Math.floor(y), col: Math.floor(x) }
    return grid[cell.row]?.[cell.col] ? cell : undefined
  }
  const begin = (event: PointerEvent) => {
    if (!event.isPrimary || event.button !== 0) return
    last.current = placeOf(event)
    const cell = cellAt(last.current)
    if (cell) trace([cell])
  }
  const pass = (place: Place) => {
    const cell = cellAt(place)
    if (cell && isNearMiddle(place) && canFollow(newest.current, cell)) {
      trace([...newest.current, cell])
    }
  }
  const move = (event: PointerEvent) => {
    if (!event.isPrimary || !newest.current.length) return
    const from = last.current
    const to = placeOf(event)
    last.current = to
    // A swift finger is seen in leaps, and passes what lies between.
    const steps = Math.ceil(Math.hypot(to.x - from.x, to.y - from.y) * 10)
    for (let i = 1; i <= steps; i++) {
      const share = i / steps
      pass({ x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share })
    }
  }
  const submit = ({ isPrimary }: PointerEvent) => {
    if (!isPrimary) return
    const cells = newest.current
    trace([])
    if (cells.length > 1) onWord(wordOf(grid, cells))
  }

  const lookOf = (cell: Cell) => {
    const place = path.findIndex((other) => isSame(other, cell))
    if (place < 0) return colors.none
    if (place === 0) return colors.first
    return place === path.length - 1 ? colors.last : colors.between
  }
  return (
    <>
      <div
        lang="en"
        className="mx-auto grid touch-none select-none"
        style={{ gridTemplateColumns: `repeat(${columns}, 1fr)`, maxWidth: `${columns * 3.25}rem` }}
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={submit}
        onPointerLeave={(event) => event.pointerType === 'mouse' && submit(event)}
        onPointerCancel={() => trace([])}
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
              } ${lookOf({ row, col })}`}
            >
              {letter}
            </span>
          )),
        )}
      </div>
      <p className="mt-3 min-h-7 text-center text-lg font-bold">
        {path.length > 0 && (
          <>
            {t('minigames:games.wordSwipe.currentWord')}:{' '}
            <span lang="en">{wordOf(grid, path)}</span>
          </>
        )}
      </p>
    </>
  )
}
