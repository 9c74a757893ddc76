import type { ReactNode } from 'react'

interface ListPictureProps {
  image: string | null | undefined
  /** CSS class for the background of the letters. */
  color: string
  /** The letters to show if there is no image. */
  children: ReactNode
}

export const ListPicture = ({ image, color, children }: ListPictureProps) =>
  image ? (
    <img src={image} alt="" loading="lazy" className="size-14 shrink-0 rounded-xl object-cover" />
  ) : (
    <span
      aria-hidden
      className={`grid size-14 shrink-0 place-items-center rounded-xl font-sans text-xl font-bold text-white ${color}`}
    >
      {children}
    </span>
  )
