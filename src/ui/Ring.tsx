interface Props {
  /** 0 to 100. */
  percent: number
  radius: number
  stroke: number
  colour: string
  /** The width and height of the SVG. */
  size?: number
  className?: string
}

/**
 * A ring that fills clockwise from the top. Screen readers ignore it, so the page must also show
 * the value as text.
 */
export function Ring({
  percent,
  radius,
  stroke,
  colour,
  size = 2 * (radius + stroke),
  className = '',
}: Props) {
  const circumference = 2 * Math.PI * radius
  const circle = { cx: size / 2, cy: size / 2, r: radius, fill: 'none', strokeWidth: stroke }
  return (
    <svg
      aria-hidden
      width={size}
      height={size}
      viewBox={`0 0 ${size} ${size}`}
      className={`-rotate-90 ${className}`}
    >
      <circle {...circle} stroke="#e5e7eb" />
      <circle
        {...circle}
        stroke={colour}
        // A round cap would draw a dot at 0 percent.
        strokeLinecap={percent > 0 ? 'round' : 'butt'}
        strokeDasharray={`${(percent / 100) * circumference} ${circumference}`}
        className="transition-[stroke-dasharray] duration-1000 ease-out"
      />
    </svg>
  )
}
