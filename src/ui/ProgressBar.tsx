/** A progress bar. Screen readers ignore it, so the page must also give them the percentage. */
export const ProgressBar = ({
  percent,
  className = 'bg-brand',
  track = 'bg-slate-200',
}: {
  percent: number | string | null | undefined
  className?: string
  /** The background class of the unfilled part. */
  track?: string
}) => (
  <div aria-hidden className={`h-2 overflow-hidden rounded-full ${track}`}>
    <div
      className={`h-full rounded-full transition-[width] duration-300 ${className}`}
      style={{ width: `${percent ?? 0}%` }}
    />
  </div>
)
