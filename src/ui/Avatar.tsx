interface AvatarProps {
  picture?: string | null
  name: string | null | undefined
  /** Classes that set the size. */
  className?: string
}

/** Shows a person's picture, or the first letter of the name if there is no picture. */
export const Avatar = ({ picture, name, className = 'size-8' }: AvatarProps) =>
  picture ? (
    <img src={picture} alt="" className={`shrink-0 rounded-full object-cover ${className}`} />
  ) : (
    <span
      aria-hidden
      className={`flex shrink-0 items-center justify-center rounded-full bg-brand font-semibold text-ink ${className}`}
    >
      {Array.from(name ?? '')[0]?.toUpperCase() ?? 'U'}
    </span>
  )
