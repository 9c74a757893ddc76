import type { ReactNode } from 'react'

const gap = '...'

/**
 * Returns the page numbers to show, with "..." for skipped pages. The bar shows more pages after
 * the current page than before it.
 */
export function getPaginationItems(
  current: number,
  total: number,
  isNarrow: boolean,
): (number | typeof gap)[] {
  const range = (from: number, to: number) =>
    Array.from({ length: Math.max(0, to - from + 1) }, (_, i) => from + i)
  const pagesBefore = isNarrow ? 1 : 2
  const pagesAfter = pagesBefore + 1
  const nearbyCount = pagesBefore + 1 + pagesAfter
  if (total <= nearbyCount + 1) return range(1, total)

  const firstNearby = current - pagesBefore
  const lastNearby = current + pagesAfter
  if (firstNearby <= 2) return [...range(1, nearbyCount), gap, total]
  if (lastNearby >= total - 1) return [1, gap, ...range(total - nearbyCount + 1, total)]
  return [1, gap, ...range(firstNearby, lastNearby), gap, total]
}

export interface PaginationProps {
  currentPage: number
  totalPages: number
  onPageChange: (page: number) => void
}

/** The page bar below a list. It is hidden if there is only one page. */
export function Pagination({ currentPage, totalPages, onPageChange }: PaginationProps) {
  if (totalPages <= 1) return null

  const renderButton = (page: number, label: ReactNode, extraProps: object = {}) => (
    <button
      type="button"
      disabled={page < 1 || page > totalPages}
      onClick={() => onPageChange(page)}
      className="min-h-10 min-w-10 rounded-lg border border-line bg-white px-3 text-sm font-medium text-slate-800 hover:bg-slate-100 disabled:cursor-not-allowed disabled:opacity-55 aria-[current]:border-brand-strong aria-[current]:bg-brand aria-[current]:text-ink"
      {...extraProps}
    >
      {label}
    </button>
  )
  const renderStep = (page: number, label: string, symbol: string) =>
    renderButton(
      page,
      <>
        <span className="hidden sm:inline">{label}</span>
        <span aria-hidden className="sm:hidden">
          {symbol}
        </span>
      </>,
      { 'aria-label': label, 'data-fast-presses': 'all' },
    )

  return (
    <nav
      lang="vi"
      aria-label="Phân trang"
      className="mt-4 flex flex-wrap justify-center gap-1.5 sm:justify-end"
    >
      {renderStep(currentPage - 1, 'Trước', '‹')}
      {getPaginationItems(currentPage, totalPages, window.innerWidth < 640).map((item, i) =>
        item === gap ? (
          // oxlint-disable-next-line react/no-array-index-key -- the two gaps differ by place alone
          <span key={`gap-${i}`} className="self-center px-1 text-slate-600">
            {gap}
          </span>
        ) : (
          <span key={item}>
            {renderButton(item, item, item === currentPage ? { 'aria-current': 'page' } : {})}
          </span>
        ),
      )}
      {renderStep(currentPage + 1, 'Sau', '›')}
    </nav>
  )
}
