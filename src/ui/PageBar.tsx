import { Fragment, type ReactNode } from 'react'
import { buttonClass } from './Button'

/** Returns up to `size` page numbers, with the current page in the middle if possible. */
export function getNearbyPages(current: number, last: number, size = 5): number[] {
  const first = Math.max(1, Math.min(current - Math.floor(size / 2), last - size + 1))
  return Array.from({ length: Math.min(size, last) }, (_, i) => first + i)
}

/** Returns the first page, the last page, and two pages on each side of the current page. */
export const getOuterAndNearbyPages = (current: number, last: number) =>
  Array.from({ length: last }, (_, i) => i + 1).filter(
    (page) => page === 1 || page === last || Math.abs(page - current) <= 2,
  )

interface StepTexts {
  wide: string
  narrow: string
  /** The button's name for screen readers, if `narrow` is only a symbol. */
  label?: string
}

interface PageBarProps {
  currentPage: number
  lastPage: number
  /** The page numbers to show. Skipped pages appear as "...". */
  pages: number[]
  onPageChange: (page: number) => void
  /** The button's texts on wide and on narrow screens. */
  back: StepTexts
  forward: StepTexts
  /** The bar's name for screen readers. */
  label?: string
  /** Shows the page numbers on narrow screens, too. */
  keepsNumbers?: boolean
  /** A text beside the buttons on wide screens, such as the number of rows. */
  children?: ReactNode
}

/** A page bar whose button texts the caller chooses. Most pages use `Pagination` instead. */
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
      data-fast-presses="all"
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
