import type { LevelRules, LevelRun } from '../levels/useLevelGame'

export interface TargetWord {
  word: string
  points: number
  /** Translation key of the hint. */
  hintKey: string
}

export interface SwipeLevel {
  grid: string[]
  targetWords: TargetWord[]
}

const parseTargets = (list: string): TargetWord[] =>
  list.split(' ').map((entry) => {
    const [word, points] = entry.split(':')
    return { word: word!, points: Number(points), hintKey: `${word!.toLowerCase()}Hint` }
  })

export const levels: SwipeLevel[] = [
  {
    grid: ['CATS', 'OREH', 'WDAT', 'LOGE'],
    targetWords: parseTargets('CAT:50 DOG:50 COW:50 RAT:50 HAT:50 EAR:60 EAT:60 TEA:60'),
  },
  {
    grid: ['SCHOOL', 'TABLER', 'UREADI', 'DYWTEV', 'ENURNE', 'NTSUDR'],
    targetWords: parseTargets(
      'SCHOOL:80 TABLE:70 STUDY:70 READ:60 WATER:70 STUDENT:90 YEAR:60 TURN:60',
    ),
  },
  {
    grid: [
      'BEAUTIFU',
      'RLNDEAML',
      'IATERCIL',
      'GNUSTHLY',
      'HGRANDYS',
      'TREGINGT',
      'SAMARTEE',
      'MGOODNSM',
    ],
    targetWords: parseTargets(
      'BEAUTIFUL:120 LANGUAGE:100 NATURE:80 BRIGHT:80 SMART:70 DREAM:70 GRAND:70 TEAM:60 GOOD:60 GAME:60',
    ),
  },
]

export interface Cell {
  row: number
  col: number
}

export const isSameCell = (a: Cell, b: Cell) => a.row === b.row && a.col === b.col

/** Returns whether the cell is unused and touches the last cell of the path, also diagonally. */
export function canExtendPath(path: Cell[], cell: Cell) {
  const last = path.at(-1)
  if (!last || path.some((other) => isSameCell(other, cell))) return false
  return Math.max(Math.abs(last.row - cell.row), Math.abs(last.col - cell.col)) === 1
}

export const readWord = (grid: string[], path: Cell[]) =>
  path.map(({ row, col }) => grid[row]![col]).join('')

export const rules: LevelRules = {
  name: 'wordSwipe',
  getTimeLimit: (level) => 180 + 60 * (level - 1),
  getBonus: ({ level, secondsLeft, hasFullLives }) =>
    200 * level + 10 * secondsLeft + (hasFullLives ? 500 : 0),
  hint: { cost: 50, milliseconds: 8000 },
  bonusDelay: 1500,
}

export const createPointsCalculator =
  ({ points }: TargetWord) =>
  ({ streak, secondsLeft, level }: LevelRun) =>
    points + 10 * streak + Math.floor(secondsLeft / 30) + 20 * level
