/** A bar filled to a percentage, which stands as a text beside it. */
export const ProgressBar = ({
  percent,
  className = 'bg-brand',
  track = 'bg-slate-200',
}: {
  percent: number | string | null | undefined
  className?: string
  /** What isn't filled, for dark surroundings. */
  track?: string
}) => (
  <div aria-hidden className={`h-2 overflow-hidden rounded-full ${track}`}>
    <div
      className={`h-full rounded-full transition-[width] duration-300 ${className}`}
      style={{ width: `${percent ?? 0}%` }}
    />
  </div>
)
