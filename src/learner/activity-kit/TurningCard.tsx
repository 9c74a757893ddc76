import type { ReactNode } from 'react'
import type { CardState } from './cards'
import type { Phrase } from './phrase'

interface Props {
  cardState: CardState
  /** Main text of the visible side, which is also the card's accessible name. */
  visibleTitle: Phrase
  front: ReactNode
  back: ReactNode
  /** Buttons at the top right, which don't turn with the card. */
  actions?: ReactNode
  isBusy?: boolean
}

const faceClass =
  'flex flex-col items-center justify-center gap-4 rounded-3xl border border-line bg-white px-5 pt-16 pb-8 text-center shadow-sm [grid-area:1/1] backface-hidden low:gap-2'

/** Classes of a card's picture. The picture shrinks on small phones, so that the buttons below stay visible. */
export const cardPictureClass =
  'max-h-36 min-h-12 max-w-full grow basis-12 rounded-xl object-contain'

interface CardLayoutProps {
  card: ReactNode
  /** The controls of the card. */
  children: ReactNode
  className: string
}

/** Places a card above its controls, or beside them on a phone that is held sideways. */
export const CardLayout = ({ card, children, className }: CardLayoutProps) => (
  <div
    className={`relative mx-auto flex w-full grow flex-col justify-center gap-4 p-4 low:gap-3 low:py-3 sideways:max-w-3xl sideways:flex-row sideways:gap-6 sideways:*:basis-1/2 ${className}`}
  >
    {card}
    <div className="flex flex-col gap-4 low:gap-3 sideways:justify-center">{children}</div>
  </div>
)

/** A card with two sides. A press on the card turns it, so `front` and `back` must not contain buttons. */
export function TurningCard({
  cardState,
  visibleTitle,
  front,
  back,
  actions,
  isBusy = false,
}: Props) {
  const { index, isTurned, motion, isForward, turn } = cardState
  const directionClass = isForward ? '' : '[--side:-1]'
  // Leaves room for the buttons or, on a card without buttons, for the score of a recording (see `CardSession`).
  const paddingClass = actions ? 'low:pt-14 low:pb-4' : 'low:pt-4 low:pb-14 sideways:pb-4'
  const motionClass = {
    leaving: 'animate-card-leave',
    arriving: 'animate-card-arrive',
    resting: '',
  }[motion ?? 'resting']
  return (
    // The margin leaves room for the outline of the focused card.
    <div className="-m-2 flex grow flex-col overflow-x-hidden p-2 supports-[overflow:clip]:overflow-x-clip">
      <div
        aria-busy={isBusy}
        className={`relative flex grow flex-col transition-opacity perspective-distant aria-busy:opacity-60 ${motionClass} ${directionClass}`}
      >
        <button
          type="button"
          lang={visibleTitle.lang}
          aria-label={visibleTitle.text}
          className="absolute inset-0 rounded-3xl"
          onClick={turn}
        />
        <div
          key={index}
          className={`pointer-events-none relative grid grow transition-transform duration-500 transform-3d ${isTurned ? 'rotate-y-180' : ''}`}
        >
          <div aria-hidden={isTurned} className={`${faceClass} ${paddingClass}`}>
            {front}
          </div>
          <div aria-hidden={!isTurned} className={`${faceClass} ${paddingClass} rotate-y-180`}>
            {back}
          </div>
        </div>
        {/* Reads out the back when a button outside the card has turned it. */}
        <p role="status" lang={visibleTitle.lang} className="sr-only">
          {isTurned && visibleTitle.text}
        </p>
        {actions && <div className="absolute top-3 right-3 flex">{actions}</div>}
      </div>
    </div>
  )
}
