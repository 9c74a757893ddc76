import { Fragment, type ReactNode } from 'react'
import { buttonClass } from './Button'

/** Five page numbers with the current one in their middle, where there are so many. */
export function pageWindow(current: number, last: number, size = 5): number[] {
  const first = Math.max(1, Math.min(current - Math.floor(size / 2), last - size + 1))
  return Array.from({ length: Math.min(size, last) }, (_, i) => first + i)
}

/** The first page, the last one and those around the current one. */
export const pagesAround = (current: number, last: number) =>
  Array.from({ length: last }, (_, i) => i + 1).filter(
    (page) => page === 1 || page === last || Math.abs(page - current) <= 2,
  )

interface StepTexts {
  wide: string
  narrow: string
  /** Its name for a screen reader, where a sign stands on narrow screens. */
  label?: string
}

interface PageBarProps {
  currentPage: number
  lastPage: number
  /** The page numbers on offer. Where they skip some, the bar says so. */
  pages: number[]
  onPageChange: (page: number) => void
  /** What the buttons say on wide screens and on narrow ones. */
  back: StepTexts
  forward: StepTexts
  /** Its name for a screen reader. */
  label?: string
  /** Keeps the page numbers on narrow screens too. */
  keepsNumbers?: boolean
  /** The line that counts the rows, on wide screens. */
  children?: ReactNode
}

/** For pages with a bar of their own; the others use `Pagination`. */
export function PageBar({
  currentPage,
  lastPage,
  pages,
  onPageChange,
  back,
  forward,
  label = 'Phân trang',
  keepsNumbers = false,
  children,
}: PageBarProps) {
  if (lastPage <= 1) return null

  const pageNumberClass = keepsNumbers ? '' : 'max-md:hidden'
  const renderStep = (page: number, texts: StepTexts) => (
    <button
      type="button"
      aria-label={texts.label ?? texts.narrow}
      disabled={page < 1 || page > lastPage}
      onClick={() => onPageChange(page)}
      className={buttonClass('secondary', 'text-sm')}
    >
      <span className="hidden md:inline">{texts.wide}</span>
      <span className="md:hidden">{texts.narrow}</span>
    </button>
  )
  return (
    <nav
      aria-label={label}
      className="mt-4 flex flex-wrap items-center justify-between gap-2 text-sm"
    >
      <p className="hidden md:block">{children}</p>
      <div
        className={`flex w-full flex-wrap gap-1.5 md:w-auto md:justify-end ${keepsNumbers ? 'justify-center' : 'justify-between'}`}
      >
        {renderStep(currentPage - 1, back)}
        {pages.map((page, i) => (
          <Fragment key={page}>
            {i > 0 && page > pages[i - 1]! + 1 && (
              <span className={`self-center ${pageNumberClass}`}>...</span>
            )}
            <button
              type="button"
              aria-current={page === currentPage ? 'page' : undefined}
              onClick={() => onPageChange(page)}
              className={buttonClass(
                page === currentPage ? 'primary' : 'secondary',
                `min-w-11 text-sm ${pageNumberClass}`,
              )}
            >
              {page}
            </button>
          </Fragment>
        ))}
        {renderStep(currentPage + 1, forward)}
      </div>
    </nav>
  )
}
