import type { ReactNode } from 'react'

const gap = '...'

/** The numbers that the bar offers. The window around the current page reaches further ahead than back. */
export function pageItems(
  current: number,
  total: number,
  narrow: boolean,
): (number | typeof gap)[] {
  const range = (from: number, to: number) =>
    Array.from({ length: Math.max(0, to - from + 1) }, (_, i) => from + i)
  const width = narrow ? 3 : 5
  if (total <= width + 2) return range(1, total)

  const before = Math.floor(width / 2)
  let start = Math.max(2, current - before)
  let end = Math.min(total - 1, current + width - before)
  if (start <= 2) end = Math.min(1 + width, total - 1)
  if (end >= total - 1) start = Math.max(2, total - width)
  return [
    1,
    ...(start > 2 ? [gap as typeof gap] : []),
    ...range(start, end),
    ...(end < total - 1 ? [gap as typeof gap] : []),
    total,
  ]
}

export interface PaginationProps {
  currentPage: number
  totalPages: number
  onPageChange: (page: number) => void
}

/** The page bar under paged lists; with one page there is none. */
export function Pagination({ currentPage, totalPages, onPageChange }: PaginationProps) {
  if (totalPages <= 1) return null

  const button = (page: number, label: ReactNode, more: object = {}) => (
    <button
      type="button"
      disabled={page < 1 || page > totalPages}
      onClick={() => onPageChange(page)}
      className="min-h-10 min-w-10 rounded-lg border border-line bg-white px-3 text-sm font-medium text-slate-800 hover:bg-slate-100 disabled:cursor-not-allowed disabled:opacity-55 aria-[current]:border-brand-strong aria-[current]:bg-brand aria-[current]:text-ink"
      {...more}
    >
      {label}
    </button>
  )
  const step = (page: number, word: string, sign: string) =>
    button(
      page,
      <>
        <span className="hidden sm:inline">{word}</span>
        <span aria-hidden className="sm:hidden">
          {sign}
        </span>
      </>,
      { 'aria-label': word },
    )

  return (
    <nav
      lang="vi"
      aria-label="Phân trang"
      className="mt-4 flex flex-wrap justify-center gap-1.5 sm:justify-end"
    >
      {step(currentPage - 1, 'Trước', '‹')}
      {pageItems(currentPage, totalPages, window.innerWidth < 640).map((item, i) =>
        item === gap ? (
          // oxlint-disable-next-line react/no-array-index-key -- the two gaps differ by place alone
          <span key={`gap-${i}`} className="self-center px-1 text-slate-600">
            {gap}
          </span>
        ) : (
          <span key={item}>
            {button(item, item, item === currentPage ? { 'aria-current': 'page' } : {})}
          </span>
        ),
      )}
      {step(currentPage + 1, 'Sau', '›')}
    </nav>
  )
}
