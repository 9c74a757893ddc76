import { type CSSProperties, type PointerEvent, useRef, useState } from 'react'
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

/** The cell under the pointer, wherever a finger has pulled the events to. */
function cellAt({ clientX, clientY }: PointerEvent): Cell | undefined {
  const element = document.elementFromPoint(clientX, clientY)?.closest<HTMLElement>('[data-row]')
  return element
    ? { row: Number(element.dataset.row), col: Number(element.dataset.col) }
    : undefined
}

/** Letters to trace a word through, with the mouse or a finger. */
export function LetterGrid({ grid, onWord }: LetterGridProps) {
  const { t } = useTranslation()
  const [path, setPath] = useState<Cell[]>([])
  // A quick finger moves on before the screen is drawn.
  const newest = useRef<Cell[]>([])
  const trace = (cells: Cell[]) => {
    newest.current = cells
    setPath(cells)
  }

  const begin = (event: PointerEvent) => {
    const cell = cellAt(event)
    if (cell && event.isPrimary && event.button === 0) trace([cell])
  }
  const move = (event: PointerEvent) => {
    const cell = cellAt(event)
    if (cell && canFollow(newest.current, cell)) trace([...newest.current, cell])
  }
  const submit = () => {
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
  const columns = grid[0]!.length
  return (
    <>
      <div
        className="mx-auto grid w-fit touch-none gap-1 select-none"
        style={
          { gridTemplateColumns: `repeat(${columns}, auto)`, '--columns': columns } as CSSProperties
        }
        onPointerDown={begin}
        onPointerMove={move}
        onPointerUp={submit}
        onPointerLeave={({ pointerType }) => pointerType === 'mouse' && submit()}
        onPointerCancel={() => trace([])}
        onContextMenu={(event) => event.preventDefault()}
      >
        {grid.map((letters, row) =>
          Array.from(letters, (letter, col) => (
            <span
              key={`${row}-${col}`}
              data-row={row}
              data-col={col}
              className={`flex size-[min(3rem,calc((100vw-4rem)/var(--columns)))] min-h-10 min-w-10 items-center justify-center rounded-xl border-2 font-bold ${
                columns > 6 ? 'text-sm' : ''
              } ${lookOf({ row, col })}`}
            >
              {letter}
            </span>
          )),
        )}
      </div>
      <p className="mt-3 min-h-7 text-center text-lg font-bold">
        {path.length > 0 && `${t('minigames:games.wordSwipe.currentWord')}: ${wordOf(grid, path)}`}
      </p>
    </>
  )
}
