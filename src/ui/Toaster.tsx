import { createRoot, type Root } from 'react-dom/client'
import { Toaster, toast } from 'sonner'
import { i18n } from '@/i18n'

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
/** The height of two toasts. */
const twoToastsHeight = 180

/** Finds a bar at the bottom of the window, such as the navigation on phones. */
const findBottomBar = () =>
  document.elementFromPoint?.(innerWidth / 2, innerHeight - 1)?.closest('nav')

const findLastButton = (area: Element | null | undefined) =>
  [...(area?.querySelectorAll('button') ?? [])].at(-1)

/**
 * Returns the distance from the bottom of the window that toasts must leave free, so that they don't
 * cover the element now or after the user has scrolled to the end. Returns 0 for elements further
 * up.
 */
function getHeightToKeepFree(element: Element | null | undefined, area: Element) {
  if (!element) return 0
  const distanceFromBottom = innerHeight - element.getBoundingClientRect().top
  let distanceAfterScrolling = distanceFromBottom
  for (
    let ancestor = element.parentElement;
    ancestor && area.contains(ancestor);
    ancestor = ancestor.parentElement
  ) {
    const isScrollable = ancestor === area || getComputedStyle(ancestor).overflowY === 'auto'
    if (isScrollable)
      distanceAfterScrolling += Math.max(
        0,
        ancestor.scrollHeight - ancestor.clientHeight - ancestor.scrollTop,
      )
  }
  return Math.max(
    0,
    // Toasts don't reach elements that are further up.
    ...[distanceFromBottom, distanceAfterScrolling].filter(
      (distance) => distance < 1.5 * twoToastsHeight,
    ),
  )
}

/**
 * Returns the distance from the bottom of the window at which a toast covers the fewest controls.
 * The current distance is kept if no other is better. Toasts stay in the lower half of the visible
 * area, which is smaller while a phone's keyboard is open.
 */
function findLeastCoveringBottom() {
  const viewport = window.visualViewport ?? { offsetTop: 0, height: innerHeight }
  const { offsetTop, height: visibleHeight } = viewport
  const minBottom = innerHeight - offsetTop - visibleHeight + gap
  const controlRects = [...document.querySelectorAll('a, button, input, select, textarea')]
    .filter((control) => !control.closest('[data-sonner-toaster]'))
    .map((control) => control.getBoundingClientRect())
    // Larger controls, such as cards, can still be pressed beside the toast.
    .filter((rect) => rect.height > 1 && rect.height < twoToastsHeight)
  const countCoveredControls = (toastBottom: number) => {
    const lowerEdge = innerHeight - toastBottom + gap / 2
    return controlRects.filter(
      ({ top, bottom }) => top < lowerEdge && bottom > lowerEdge - twoToastsHeight / 2,
    ).length
  }
  const canKeepCurrentBottom =
    findShownToast() && currentBottom >= minBottom && currentBottom < minBottom + visibleHeight / 2
  const startBottom = canKeepCurrentBottom ? currentBottom : minBottom
  let best = { bottom: startBottom, covered: countCoveredControls(startBottom) }
  for (let bottom = minBottom; bottom < minBottom + visibleHeight / 2; bottom += gap / 2) {
    const covered = countCoveredControls(bottom)
    if (covered < best.covered) best = { bottom, covered }
  }
  return best.bottom
}

/**
 * Finds a place where toasts cover no important buttons. With an open dialog, this is beside the
 * dialog, below it or above its last button. On other pages, it is above the bottom bar and above
 * the last button of the focused form.
 */
function findPosition(preferredPosition: ToastPosition) {
  const dialog = [...document.querySelectorAll('[role$=dialog]')].at(-1)
  if (!dialog) {
    const page = document.documentElement
    const form = document.activeElement?.closest('form')
    const occupiedHeight = Math.max(
      getHeightToKeepFree(findBottomBar(), page),
      getHeightToKeepFree(findLastButton(form), page),
    )
    if (innerWidth >= 640 && !isToastCentred())
      return { position: preferredPosition, width: maxWidth, bottom: occupiedHeight + gap }
    const bottom = occupiedHeight ? occupiedHeight + gap : findLeastCoveringBottom()
    return { position: 'bottom-center' as const, width: maxWidth, bottom }
  }
  const dialogRect = dialog.getBoundingClientRect()
  const widthBeside = innerWidth - dialogRect.right - 2 * gap
  if (widthBeside >= minWidth) {
    return { position: preferredPosition, width: Math.min(widthBeside, maxWidth), bottom: gap }
  }
  const hasRoomBelow = innerHeight - dialogRect.bottom > twoToastsHeight
  const occupiedHeight = hasRoomBelow ? 0 : getHeightToKeepFree(findLastButton(dialog), dialog)
  return { position: 'bottom-center' as const, width: maxWidth, bottom: occupiedHeight + gap }
}

let toaster: Root | undefined
let currentBottom = 0

const findShownToast = (selector = '') => document.querySelector(`[data-sonner-toast]${selector}`)

/** A toast that was centred because of a dialog stays centred after the dialog has closed. */
const isToastCentred = () => findShownToast('[data-x-position=center]') !== null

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

function renderToaster(preferredPosition: ToastPosition, minBottom = 0) {
  const { position, width, bottom: freeBottom } = findPosition(preferredPosition)
  const bottom = position === preferredPosition ? Math.max(freeBottom, minBottom) : freeBottom
  currentBottom = bottom
  // Start below the top bars, so that toasts don't cover their menus.
  const offset = { top: '5rem', bottom, left: gap, right: gap }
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
        classNames: { closeButton: 'size-6!' },
        closeButtonAriaLabel: i18n.t('common:close'),
      }}
      style={{ fontFamily: 'inherit', '--width': `${width}px`, ...readableColors } as object}
    />,
  )
  return position
}

let stopWatching = () => {}

/**
 * Moves the toasts when the page changes, until the last toast is gone. When a dialog closes or a
 * lesson ends, for example, new buttons can appear below a toast.
 */
function keepControlsFree(preferredPosition: ToastPosition) {
  stopWatching()
  let timer: ReturnType<typeof setTimeout> | undefined
  const observer = new MutationObserver(() => {
    timer ??= setTimeout(() => {
      timer = undefined
      // Docked at the side, the toaster only moves up: lower down it could cover buttons.
      if (findShownToast()) renderToaster(preferredPosition, currentBottom)
      else stopWatching()
    }, 100)
  })
  observer.observe(document.body, { childList: true, subtree: true })
  stopWatching = () => {
    observer.disconnect()
    clearTimeout(timer)
  }
}

/** Returns the library's `toast` function and the position for the next toast. */
export function showToaster(preferredPosition: ToastPosition) {
  const position = renderToaster(preferredPosition)
  keepControlsFree(preferredPosition)
  return { toast, position }
}

/** Removes all toasts, so that a test doesn't see those of the previous test. */
export const removeToaster = () => {
  stopWatching()
  toaster?.unmount()
  toaster = undefined
}
