import { createRoot, type Root } from 'react-dom/client'
import { Toaster, toast } from 'sonner'
import { i18n } from '@/i18n'
import { findTopDialog } from './dismiss'

export type ToastPosition = 'top-right' | 'bottom-right'

/** Darker text colours than the library's own, which have too little contrast. */
const readableColors = {
  '--error-text': 'var(--color-red-800)',
  '--success-text': 'var(--color-green-800)',
  '--info-text': 'var(--color-blue-800)',
  '--warning-text': 'var(--color-amber-800)',
}

const gap = 16
const maxWidth = 356
const minWidth = 240
/** The height of a toast, including half a gap above and below it. */
const toastHeightWithGaps = 90
/** The library shows three toasts at most. */
const maxStackHeight = 3 * toastHeightWithGaps

/** Finds a bar at the bottom of the window, such as the navigation on phones. */
const findBottomBar = () =>
  document.elementFromPoint?.(innerWidth / 2, innerHeight - 1)?.closest('nav')

const findLastButton = (container: Element | null | undefined) =>
  [...(container?.querySelectorAll('button') ?? [])].at(-1)

/** Returns how far the user can still scroll down, in all scrollable ancestors of the element. */
function getRemainingScroll(element: Element, outermostScroller: Element) {
  let remainingScroll = 0
  for (
    let ancestor = element.parentElement;
    ancestor && outermostScroller.contains(ancestor);
    ancestor = ancestor.parentElement
  ) {
    const { scrollHeight, clientHeight, scrollTop } = ancestor
    const isScrollable =
      ancestor === outermostScroller || getComputedStyle(ancestor).overflowY === 'auto'
    if (isScrollable) remainingScroll += Math.max(0, scrollHeight - clientHeight - scrollTop)
  }
  return remainingScroll
}

/**
 * Returns the height at the bottom of the window that toasts must leave free, so that they don't
 * cover the element now or after the user has scrolled to the end. Returns 0 if the element is too
 * far up to be covered.
 */
function getHeightToKeepFree(element: Element | null | undefined, outermostScroller: Element) {
  if (!element) return 0
  const distanceNow = innerHeight - element.getBoundingClientRect().top
  const distanceAfterScrolling = distanceNow + getRemainingScroll(element, outermostScroller)
  const canBeCovered = (distanceFromBottom: number) => distanceFromBottom < maxStackHeight
  return Math.max(0, ...[distanceNow, distanceAfterScrolling].filter(canBeCovered))
}

/** Returns the positions of all controls that a toast could hide. */
function findCoverableControls() {
  const controls = [...document.querySelectorAll('a, button, input, select, textarea')]
  return (
    controls
      .filter((control) => !control.closest('[data-sonner-toaster]'))
      .map((control) => control.getBoundingClientRect())
      // Larger controls, such as cards, can still be pressed beside the toast.
      .filter(({ height }) => height > 1 && height < 2 * toastHeightWithGaps)
  )
}

/**
 * Returns the distance from the bottom of the window at which a toast covers the fewest controls.
 * The current distance is kept if no other is better. Toasts stay in the lower half of the visible
 * area, which is smaller while a phone's keyboard is open.
 */
function findLeastCoveringOffset() {
  const visibleArea = window.visualViewport ?? { offsetTop: 0, height: innerHeight }
  const minBottomOffset = innerHeight - visibleArea.offsetTop - visibleArea.height + gap
  const maxBottomOffset = minBottomOffset + visibleArea.height / 2
  const controls = findCoverableControls()
  const countCoveredControls = (bottomOffset: number) => {
    const bottomWithGap = innerHeight - bottomOffset + gap / 2
    const topWithGap = bottomWithGap - toastHeightWithGaps
    return controls.filter(({ top, bottom }) => top < bottomWithGap && bottom > topWithGap).length
  }
  const isShownInRange =
    findShownToast() &&
    currentBottomOffset >= minBottomOffset &&
    currentBottomOffset < maxBottomOffset
  const startOffset = isShownInRange ? currentBottomOffset : minBottomOffset // avoid needless moves
  let best = { offset: startOffset, coveredCount: countCoveredControls(startOffset) }
  for (let offset = minBottomOffset; offset < maxBottomOffset; offset += gap / 2) {
    const coveredCount = countCoveredControls(offset)
    if (coveredCount < best.coveredCount) best = { offset, coveredCount }
  }
  return best.offset
}

interface Place {
  position: ToastPosition | 'bottom-center' | 'top-center'
  width: number
  /** The distance between the lowest toast and the bottom of the window. */
  bottomOffset: number
}

const centreAt = (bottomOffset: number): Place => ({
  position: 'bottom-center',
  width: maxWidth,
  bottomOffset,
})

/**
 * Finds the buttons in table rows. People press the same button in row after row, and each press shows a toast, which
 * must not cover the next button.
 */
const findRowButtons = () => [
  ...document.querySelectorAll('td[data-kind=buttons], td button, td select'),
]

/** Returns the distance from the right edge of the window at which toasts are beside a dialog or the buttons of all rows. */
function findRightOffset() {
  if (findTopDialog()) return gap
  // Stay in the right half: a toast far from the pressed button would go unnoticed.
  const minLeftEdge = Math.max(innerWidth / 2, maxWidth + 2 * gap)
  const leftEdges = findRowButtons()
    .map((button) => button.getBoundingClientRect().left)
    .filter((left) => left > minLeftEdge)
  return innerWidth - Math.min(innerWidth, ...leftEdges) + gap
}

/** Returns whether the user is typing, which opens the keyboard of a phone. */
const isTyping = () => Boolean(document.activeElement?.matches('input, textarea'))

/** Returns whether toasts in the top right corner would cover the control that was used last. */
function isFocusAtTopRight() {
  const control = document.activeElement?.closest('a, button, input, select, textarea')
  if (!control) return false
  const { top, right } = control.getBoundingClientRect()
  return top < maxStackHeight && right > innerWidth - maxWidth
}

/**
 * Finds a place above the bottom bar and above the last button of the focused form. The user may
 * need the control that was used last for another try, so it stays free, too.
 */
function findPlaceOnPage(preferredPosition: ToastPosition): Place {
  const page = document.documentElement
  const focusedForm = document.activeElement?.closest('form')
  const heightToKeepFree = Math.max(
    getHeightToKeepFree(findBottomBar(), page),
    getHeightToKeepFree(findLastButton(focusedForm), page),
  )
  const isWideWindow = innerWidth >= 640
  const canDockAtSide = isWideWindow && !isShownToastCentred() // a centred toast must not jump
  if (canDockAtSide) {
    const position = isFocusAtTopRight() ? 'bottom-right' : preferredPosition
    return { position, width: maxWidth, bottomOffset: heightToKeepFree + gap }
  }
  // Without a bar or form at the bottom, as in lessons, look for the place that covers the fewest controls.
  const place = centreAt(heightToKeepFree ? heightToKeepFree + gap : findLeastCoveringOffset())
  // On phones, there is no room beside the buttons of a row. The next row is further down, so toasts appear at the top.
  const isAtTop = !isWideWindow && findRowButtons().length > 0 && !isTyping()
  return isAtTop ? { ...place, position: 'top-center' } : place
}

/** Finds a place beside the dialog, below it or above its last button. */
function findPlaceAtDialog(dialog: Element, preferredPosition: ToastPosition): Place {
  const { right, bottom } = dialog.getBoundingClientRect()
  const widthBeside = innerWidth - right - 2 * gap
  if (widthBeside >= minWidth)
    return {
      position: preferredPosition,
      width: Math.min(widthBeside, maxWidth),
      bottomOffset: gap,
    }
  const hasRoomBelow = innerHeight - bottom > 2 * toastHeightWithGaps
  return centreAt(hasRoomBelow ? gap : getHeightToKeepFree(findLastButton(dialog), dialog) + gap)
}

/** Finds a place where toasts cover no important buttons. */
function findPlace(preferredPosition: ToastPosition) {
  const topDialog = findTopDialog()
  return topDialog
    ? findPlaceAtDialog(topDialog, preferredPosition)
    : findPlaceOnPage(preferredPosition)
}

let toaster: Root | undefined
let currentBottomOffset = 0

const findShownToast = (selector = '') => document.querySelector(`[data-sonner-toast]${selector}`)

const isShownToastCentred = () => findShownToast('[data-x-position=center]') !== null

function mountToaster() {
  const container = document.body.appendChild(document.createElement('div'))
  // Keep the focus on the page: it would be lost when the toast disappears.
  container.addEventListener('mousedown', (event) => event.preventDefault())
  // A click on a toast closes it, because the toast may cover controls.
  container.addEventListener('click', ({ target }) => {
    const clickedToast = (target as Element).closest('[data-sonner-toast]')
    if (!clickedToast || (target as Element).closest('a, button')) return
    clickedToast.querySelector<HTMLElement>('[data-close-button]')?.click()
  })
  return createRoot(container)
}

function renderToaster({ position, width, bottomOffset }: Place) {
  currentBottomOffset = bottomOffset
  const isCentred = position.endsWith('center')
  const offset = {
    top: '5rem', // below the top bars, so that toasts don't cover their menus
    bottom: bottomOffset,
    left: gap,
    right: isCentred ? gap : findRightOffset(),
  }
  toaster ??= mountToaster()
  toaster.render(
    <Toaster
      richColors
      closeButton
      expand
      offset={offset}
      mobileOffset={offset}
      containerAriaLabel={i18n.t('navbar:notifications')}
      toastOptions={{
        classNames: { closeButton: 'size-6!', description: 'whitespace-pre-line' },
        closeButtonAriaLabel: i18n.t('common:close'),
      }}
      style={{ fontFamily: 'inherit', '--width': `${width}px`, ...readableColors } as object}
    />,
  )
}

/** Moves the shown toasts to the best place on the changed page. */
function moveToasterOffControls(preferredPosition: ToastPosition) {
  const place = findPlace(preferredPosition)
  const isAtSide = !place.position.endsWith('center')
  // Toasts at the side never move down, because they could then cover buttons that they have
  // avoided.
  if (isAtSide) place.bottomOffset = Math.max(place.bottomOffset, currentBottomOffset)
  renderToaster(place)
}

let stopObservingPage = () => {}

/**
 * Moves the toasts when the page changes, until the last toast is gone. When a dialog closes or a
 * lesson ends, for example, new buttons can appear below a toast.
 */
function keepToastsOffControls(preferredPosition: ToastPosition) {
  stopObservingPage() // for the previous toast
  let timer: ReturnType<typeof setTimeout> | undefined
  const observer = new MutationObserver(() => {
    timer ??= setTimeout(() => {
      timer = undefined
      // On a slow phone, a new toast isn't on the page yet.
      if (toast.getToasts().length) moveToasterOffControls(preferredPosition)
      else stopObservingPage()
    }, 100)
  })
  observer.observe(document.body, { childList: true, subtree: true })
  stopObservingPage = () => {
    observer.disconnect()
    clearTimeout(timer)
  }
}

/** Returns the library's `toast` function and the position for the next toast. */
export function showToaster(preferredPosition: ToastPosition) {
  const place = findPlace(preferredPosition)
  renderToaster(place)
  keepToastsOffControls(preferredPosition)
  return { toast, position: place.position }
}

/** Removes all toasts, so that a test doesn't see those of the previous test. */
export const removeToaster = () => {
  stopObservingPage()
  toast.dismiss()
  toaster?.unmount()
  toaster = undefined
}
