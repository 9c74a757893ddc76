import { createRoot, type Root } from 'react-dom/client'
import { Toaster, toast } from 'sonner'
import { i18n } from '@/i18n'

export type Place = 'top-right' | 'bottom-right'

/** The library's own colours for these are too pale on their grounds. */
const readableColors = {
  '--error-text': 'var(--color-red-800)',
  '--success-text': 'var(--color-green-800)',
  '--info-text': 'var(--color-blue-800)',
  '--warning-text': 'var(--color-amber-800)',
}

const gap = 16
const maxWidth = 356
const minWidth = 240
/** What two toasts take that come together. */
const twoToastsHeight = 180

/** What is fixed to the lower edge of the window, such as the bar of a phone. */
const findBottomBar = () =>
  document.elementFromPoint?.(innerWidth / 2, innerHeight - 1)?.closest('nav')

const findLastButton = (area: Element | null | undefined) =>
  [...(area?.querySelectorAll('button') ?? [])].at(-1)

/**
 * What an element at the lower edge of the window takes of it, where it is now or once everything around it
 * is scrolled to the end. Further up it is in no toast's way.
 */
function heightToKeepFree(element: Element | null | undefined, area: Element) {
  if (!element) return 0
  const currentHeight = innerHeight - element.getBoundingClientRect().top
  let heightAfterScrolling = currentHeight
  for (
    let ancestor = element.parentElement;
    ancestor && area.contains(ancestor);
    ancestor = ancestor.parentElement
  ) {
    const isScrollable = ancestor === area || getComputedStyle(ancestor).overflowY === 'auto'
    if (isScrollable)
      heightAfterScrolling += Math.max(
        0,
        ancestor.scrollHeight - ancestor.clientHeight - ancestor.scrollTop,
      )
  }
  return Math.max(
    0,
    ...[currentHeight, heightAfterScrolling].filter(
      (elementHeight) => elementHeight < 1.5 * twoToastsHeight,
    ),
  )
}

/**
 * How far above the lower edge a toast covers the fewest controls, where it is now if nothing better is free. It
 * stays in the lower half of what a phone's keyboard leaves of the window.
 */
function findFreestBottom() {
  const viewport = window.visualViewport ?? { offsetTop: 0, height: innerHeight }
  const { offsetTop, height: visibleHeight } = viewport
  const minBottom = innerHeight - offsetTop - visibleHeight + gap
  const controlRects = [...document.querySelectorAll('a, button, input, select, textarea')]
    .filter((control) => !control.closest('[data-sonner-toaster]'))
    .map((control) => control.getBoundingClientRect())
    // What is larger, such as a card to turn, can be pressed beside the toast.
    .filter((rect) => rect.height > 1 && rect.height < twoToastsHeight)
  const countCoveredControls = (toastBottom: number) => {
    const lowerEdge = innerHeight - toastBottom + gap / 2
    return controlRects.filter(
      ({ top, bottom }) => top < lowerEdge && bottom > lowerEdge - twoToastsHeight / 2,
    ).length
  }
  const canStay =
    findShownToast() && currentBottom >= minBottom && currentBottom < minBottom + visibleHeight / 2
  const startBottom = canStay ? currentBottom : minBottom
  let best = { bottom: startBottom, covered: countCoveredControls(startBottom) }
  for (let bottom = minBottom; bottom < minBottom + visibleHeight / 2; bottom += gap / 2) {
    const covered = countCoveredControls(bottom)
    if (covered < best.covered) best = { bottom, covered }
  }
  return best.bottom
}

/**
 * Where a toast is in nobody's way: beside a dialog, or else below it or above its last button; on a phone
 * above the bottom bar, since the page's title and menu are at the top. The button of the form that is being
 * filled in stays free, too. Pages with neither, such as a lesson's, may have their buttons anywhere.
 */
function findPosition(preferred: Place) {
  const dialog = [...document.querySelectorAll('[role$=dialog]')].at(-1)
  if (!dialog) {
    const page = document.documentElement
    const form = document.activeElement?.closest('form')
    const occupiedHeight = Math.max(
      heightToKeepFree(findBottomBar(), page),
      heightToKeepFree(findLastButton(form), page),
    )
    if (innerWidth >= 640 && !isToastCentred())
      return { position: preferred, width: maxWidth, bottom: occupiedHeight + gap }
    const bottom = occupiedHeight ? occupiedHeight + gap : findFreestBottom()
    return { position: 'bottom-center' as const, width: maxWidth, bottom }
  }
  const dialogRect = dialog.getBoundingClientRect()
  const widthBeside = innerWidth - dialogRect.right - 2 * gap
  if (widthBeside >= minWidth) {
    return { position: preferred, width: Math.min(widthBeside, maxWidth), bottom: gap }
  }
  const hasRoomBelow = innerHeight - dialogRect.bottom > twoToastsHeight
  const occupiedHeight = hasRoomBelow ? 0 : heightToKeepFree(findLastButton(dialog), dialog)
  return { position: 'bottom-center' as const, width: maxWidth, bottom: occupiedHeight + gap }
}

let toaster: Root | undefined
let currentBottom = 0

const findShownToast = (selector = '') => document.querySelector(`[data-sonner-toast]${selector}`)

/** A toast that came beside a dialog stays in the middle when that closes. */
const isToastCentred = () => findShownToast('[data-x-position=center]') !== null

function mountToaster() {
  const container = document.body.appendChild(document.createElement('div'))
  // A toast that had the focus would take it along when it leaves.
  container.addEventListener('mousedown', (event) => event.preventDefault())
  // Whatever lies below a toast is free again after a press.
  container.addEventListener('click', ({ target }) => {
    const clickedToast = (target as Element).closest('[data-sonner-toast]')
    if (!clickedToast || (target as Element).closest('a, button')) return
    clickedToast.querySelector<HTMLElement>('[data-close-button]')?.click()
  })
  return createRoot(container)
}

function renderToaster(preferred: Place, minBottom = 0) {
  const { position, width, bottom: freeBottom } = findPosition(preferred)
  const bottom = position === preferred ? Math.max(freeBottom, minBottom) : freeBottom
  currentBottom = bottom
  // Below the bars at the top, whose menus must stay within reach.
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
 * What people press next may come after the toast: the dialog that it stood beside closes, or a lesson ends. Until
 * the last toast has gone it makes way.
 */
function keepControlsFree(preferred: Place) {
  stopWatching()
  let timer: ReturnType<typeof setTimeout> | undefined
  const observer = new MutationObserver(() => {
    timer ??= setTimeout(() => {
      timer = undefined
      // At the side it only goes up: further down there may be something to press, too.
      if (findShownToast()) renderToaster(preferred, currentBottom)
      else stopWatching()
    }, 100)
  })
  observer.observe(document.body, { childList: true, subtree: true })
  stopWatching = () => {
    observer.disconnect()
    clearTimeout(timer)
  }
}

/** The library's function for toasts, and where the next one goes. */
export function showToaster(preferred: Place) {
  const position = renderToaster(preferred)
  keepControlsFree(preferred)
  return { toast, position }
}

/** Takes all toasts away, for tests: the next one's begin with an empty place. */
export const endToaster = () => {
  stopWatching()
  toaster?.unmount()
  toaster = undefined
}
