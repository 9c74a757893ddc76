import { createRoot, type Root } from 'react-dom/client'
import { Toaster, toast } from 'sonner'
import { i18n } from '@/i18n'

export type Place = 'top-right' | 'bottom-right'

/** The library's own colours for these are too pale on their grounds. */
const readable = {
  '--error-text': 'var(--color-red-800)',
  '--success-text': 'var(--color-green-800)',
  '--info-text': 'var(--color-blue-800)',
  '--warning-text': 'var(--color-amber-800)',
}

const gap = 16
const widest = 356
const narrowest = 240
/** What two toasts take that come together. */
const height = 180

/** What is fixed to the lower edge of the window, such as the bar of a phone. */
const bottomBar = () => document.elementFromPoint?.(innerWidth / 2, innerHeight - 1)?.closest('nav')

const lastButton = (area: Element | null | undefined) =>
  [...(area?.querySelectorAll('button') ?? [])].at(-1)

/**
 * What an element at the lower edge of the window takes of it, where it is now or once everything around it
 * is scrolled to the end. Further up it is in no toast's way.
 */
function takenBy(element: Element | null | undefined, area: Element) {
  if (!element) return 0
  const now = innerHeight - element.getBoundingClientRect().top
  let atEnd = now
  for (let box = element.parentElement; box && area.contains(box); box = box.parentElement) {
    const scrolls = box === area || getComputedStyle(box).overflowY === 'auto'
    if (scrolls) atEnd += Math.max(0, box.scrollHeight - box.clientHeight - box.scrollTop)
  }
  return Math.max(0, ...[now, atEnd].filter((taken) => taken < 1.5 * height))
}

/**
 * How far above the lower edge a toast covers the fewest controls, where it is now if nothing better is free. It
 * stays in the lower half of what a phone's keyboard leaves of the window.
 */
function freestPlace() {
  const seen = window.visualViewport ?? { offsetTop: 0, height: innerHeight }
  const { offsetTop, height: visible } = seen
  const lowest = innerHeight - offsetTop - visible + gap
  const controls = [...document.querySelectorAll('a, button, input, select, textarea')]
    .filter((control) => !control.closest('[data-sonner-toaster]'))
    .map((control) => control.getBoundingClientRect())
    // What is larger, such as a card to turn, can be pressed beside the toast.
    .filter((box) => box.height > 1 && box.height < height)
  const coveredAt = (place: number) => {
    const edge = innerHeight - place + gap / 2
    return controls.filter(({ top, bottom }) => top < edge && bottom > edge - height / 2).length
  }
  const isThere = shown() && bottomNow >= lowest && bottomNow < lowest + visible / 2
  const start = isThere ? bottomNow : lowest
  let best = { place: start, covered: coveredAt(start) }
  for (let place = lowest; place < lowest + visible / 2; place += gap / 2) {
    const covered = coveredAt(place)
    if (covered < best.covered) best = { place, covered }
  }
  return best.place
}

/**
 * Where a toast is in nobody's way: beside a dialog, or else below it or above its last button; on a phone
 * above the bottom bar, since the page's title and menu are at the top. The button of the form that is being
 * filled in stays free, too. Pages with neither, such as a lesson's, may have their buttons anywhere.
 */
function findPlace(preferred: Place) {
  const dialog = [...document.querySelectorAll('[role$=dialog]')].at(-1)
  if (!dialog) {
    const page = document.documentElement
    const form = document.activeElement?.closest('form')
    const taken = Math.max(takenBy(bottomBar(), page), takenBy(lastButton(form), page))
    if (innerWidth >= 640 && !isCentred())
      return { position: preferred, width: widest, bottom: taken + gap }
    const bottom = taken ? taken + gap : freestPlace()
    return { position: 'bottom-center' as const, width: widest, bottom }
  }
  const box = dialog.getBoundingClientRect()
  const beside = innerWidth - box.right - 2 * gap
  if (beside >= narrowest) {
    return { position: preferred, width: Math.min(beside, widest), bottom: gap }
  }
  const hasRoomBelow = innerHeight - box.bottom > height
  const taken = hasRoomBelow ? 0 : takenBy(lastButton(dialog), dialog)
  return { position: 'bottom-center' as const, width: widest, bottom: taken + gap }
}

let toaster: Root | undefined
let bottomNow = 0

const shown = (where = '') => document.querySelector(`[data-sonner-toast]${where}`)

/** A toast that came beside a dialog stays in the middle when that closes. */
const isCentred = () => shown('[data-x-position=center]') !== null

function startToaster() {
  const host = document.body.appendChild(document.createElement('div'))
  // A toast that had the focus would take it along when it leaves.
  host.addEventListener('mousedown', (event) => event.preventDefault())
  // Whatever lies below a toast is free again after a press.
  host.addEventListener('click', ({ target }) => {
    const pressed = (target as Element).closest('[data-sonner-toast]')
    if (!pressed || (target as Element).closest('a, button')) return
    pressed.querySelector<HTMLElement>('[data-close-button]')?.click()
  })
  return createRoot(host)
}

function placeToaster(preferred: Place, lowest = 0) {
  const { position, width, bottom: free } = findPlace(preferred)
  const bottom = position === preferred ? Math.max(free, lowest) : free
  bottomNow = bottom
  // Below the bars at the top, whose menus must stay within reach.
  const offset = { top: '5rem', bottom, left: gap, right: gap }
  toaster ??= startToaster()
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
      style={{ fontFamily: 'inherit', '--width': `${width}px`, ...readable } as object}
    />,
  )
  return position
}

let stopWatching = () => {}

/**
 * What people press next may come after the toast: the dialog that it stood beside closes, or a lesson ends. Until
 * the last toast has gone it makes way.
 */
function makeWay(preferred: Place) {
  stopWatching()
  let timer: ReturnType<typeof setTimeout> | undefined
  const changes = new MutationObserver(() => {
    timer ??= setTimeout(() => {
      timer = undefined
      // At the side it only goes up: further down there may be something to press, too.
      if (shown()) placeToaster(preferred, bottomNow)
      else stopWatching()
    }, 100)
  })
  changes.observe(document.body, { childList: true, subtree: true })
  stopWatching = () => {
    changes.disconnect()
    clearTimeout(timer)
  }
}

/** The library's function for toasts, and where the next one goes. */
export function showToaster(preferred: Place) {
  const position = placeToaster(preferred)
  makeWay(preferred)
  return { toast, position }
}

/** Takes all toasts away, for tests: the next one's begin with an empty place. */
export const endToaster = () => {
  stopWatching()
  toaster?.unmount()
  toaster = undefined
}
