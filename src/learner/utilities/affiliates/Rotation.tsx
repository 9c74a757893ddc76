/*
 * Shows one advertising link at a time, as a low strip or as a card, with a dot for each link if
 * there are several. The timer and the dots move the same index, and the pointer and the keyboard
 * focus each set a flag that stops the timer. The index is never reset here, so the parent must
 * pass at least one link and a new key whenever the links change.
 */
import { ExternalLink } from 'lucide-react'
import { useEffect, useState } from 'react'
import { AdLink, Category, type EntryProps, Picture } from './entries'
import type { AffiliateLink } from './service'

export interface RotationProps {
  links: AffiliateLink[]
  layout: 'carousel' | 'compact'
  autoRotate: boolean
  rotateInterval: number
}

/** Shows one link at a time. The links change automatically, except while one has the pointer or the keyboard focus. */
export function Rotation({ links, layout, autoRotate, rotateInterval }: RotationProps) {
  const [index, setIndex] = useState(0)
  const [hasPointer, setHasPointer] = useState(false)
  const [hasKeyboardFocus, setHasKeyboardFocus] = useState(false)
  // Two flags are needed because the pointer can leave while the keyboard focus stays. With a
  // single one, the links would then move on too early.
  const isPaused = hasPointer || hasKeyboardFocus
  const hasSeveral = links.length > 1
  // The `!` relies on the parent's key: an index of 2, kept from three links, would find nothing
  // in a list of two.
  const link = links[index]!

  // A pause runs the cleanup, and its end starts a new interval, so the current link then stays
  // for a full `rotateInterval`.
  useEffect(() => {
    if (!autoRotate || !hasSeveral || isPaused) return undefined
    // The updater function reads the latest index, so the effect need not restart at each step.
    // With three links, the index goes 0, 1, 2 and then (2 + 1) % 3 = 0.
    const timer = setInterval(() => setIndex((old) => (old + 1) % links.length), rotateInterval)
    return () => clearInterval(timer)
  }, [autoRotate, hasSeveral, isPaused, links.length, rotateInterval])

  const isCompact = layout === 'compact'
  const Entry = isCompact ? CompactLink : CarouselLink
  // Focus and blur events bubble in React, so the handlers here cover the link and the dots. When
  // the focus moves between them, blur clears the flag and the focus event sets it again. The
  // entry's key gives each link a new `Picture`, otherwise one broken picture would hide the
  // following ones. The bar at the bottom shows the position: the second of four links gives (1 +
  // 1) / 4 = 50%.
  return (
    <div
      onPointerEnter={() => setHasPointer(true)}
      onPointerLeave={() => setHasPointer(false)}
      // A tapped dot keeps the focus, but must not stop the links for good.
      onFocus={({ target }) => setHasKeyboardFocus(target.matches(':focus-visible'))}
      onBlur={() => setHasKeyboardFocus(false)}
      className={`relative flex overflow-hidden rounded-xl border border-line bg-white ${isCompact ? 'h-15' : 'h-50 max-w-80'}`}
    >
      <Entry key={link.id} link={link} />
      {hasSeveral && (
        <div className={isCompact ? 'flex shrink-0 self-start' : 'absolute right-1 bottom-1 flex'}>
          {links.map(({ id, title }, i) => (
            <button
              key={id}
              type="button"
              aria-label={title}
              aria-current={i === index}
              onClick={() => setIndex(i)}
              className="group flex size-6 items-center justify-center"
            >
              <span className="size-2 rounded-full bg-slate-300 group-aria-[current=true]:bg-brand-strong" />
            </button>
          ))}
        </div>
      )}
      {hasSeveral && autoRotate && (
        <div
          className="absolute bottom-0 left-0 h-0.5 bg-brand transition-[width]"
          style={{ width: `${((index + 1) / links.length) * 100}%` }}
        />
      )}
    </div>
  )
}

/**
 * The frame keeps its size and gradient even if `Picture` renders nothing.
 */
const pictureFrameClass = 'shrink-0 overflow-hidden bg-linear-to-br from-amber-50 to-orange-100'

/**
 * `min-w-0` lets the texts shrink below their natural width, without which `truncate` would not
 * cut them and the dots would be pushed out.
 */
const CompactLink = ({ link }: EntryProps) => (
  <AdLink link={link} className="flex min-w-0 grow items-center gap-3 text-sm">
    <span className={`h-full w-15 ${pictureFrameClass}`}>
      <Picture link={link} className="size-full" />
    </span>
    <span className="min-w-0 grow">
      <span className="block truncate">
        <strong className="text-link">QC</strong> | {link.title}
      </span>
      {link.description && (
        <span className="block truncate text-slate-600">{link.description}</span>
      )}
    </span>
  </AdLink>
)

const CarouselLink = ({ link }: EntryProps) => (
  <AdLink link={link} className="flex min-w-0 grow flex-col text-sm">
    <span className={`relative h-20 ${pictureFrameClass}`}>
      <Picture link={link} className="size-full" />
      <span className="absolute top-2 left-2 rounded-sm bg-white px-1.5 py-0.5 text-xs">
        Quảng cáo
      </span>
    </span>
    <span className="flex min-h-0 grow flex-col p-3 pb-4">
      <span className="line-clamp-2 font-semibold">{link.title}</span>
      {link.description && <span className="line-clamp-2 text-slate-600">{link.description}</span>}
      <span className="mt-auto flex items-center gap-2">
        <Category link={link} />
        <span className="flex items-center gap-1 text-link">
          Xem thêm <ExternalLink aria-hidden className="size-3.5" />
        </span>
      </span>
    </span>
  </AdLink>
)
