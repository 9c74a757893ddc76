interface BuffaloProps {
  /** Use "puzzled" where something is missing, such as on an error page. */
  mood?: 'glad' | 'puzzled'
  className?: string
}

/** The mascot. It is inline SVG, so it needs no request and also appears offline. */
export const Buffalo = ({ mood = 'glad', className = 'w-28' }: BuffaloProps) => (
  <svg viewBox="0 0 200 170" aria-hidden className={`shrink-0 ${className}`}>
    {[undefined, 'matrix(-1 0 0 1 200 0)'].map((side) => (
      <g key={side ?? 'left'} transform={side}>
        <path d="M62 62C42 40 6 48 6 86q0 14 8 26 0-30 48-28z" fill="#5b5470" />
        <path d="M58 82c-20-6-36 2-42 17 13 15 34 12 44 2z" fill="#8c84ac" />
        <path d="M52 90c-11-2-20 1-25 8 8 6 18 5 26 0z" fill="#f4a19a" />
      </g>
    ))}
    <path d="M50 76c0-40 100-40 100 0 0 46-12 88-50 88S50 122 50 76z" fill="#9c95ba" />
    <ellipse cx="66" cy="108" rx="10" ry="6" fill="#dc9ba6" />
    <ellipse cx="134" cy="108" rx="10" ry="6" fill="#dc9ba6" />
    <ellipse cx="100" cy="135" rx="39" ry="29" fill="#e6e0f3" />
    <path d="M90 120a5 7 0 1 0 .1 0zM110 120a5 7 0 1 0 .1 0z" fill="#5b5470" />
    <g fill="#2d2640">
      <circle cx="79" cy="90" r="8" />
      <circle cx="121" cy="90" r="8" />
    </g>
    <g fill="#fff">
      <circle cx="82" cy="87" r="2.6" />
      <circle cx="124" cy="87" r="2.6" />
    </g>
    <path
      d={mood === 'glad' ? 'M86 143q14 13 28 0' : 'M90 150q10-7 20 0M112 74q10-7 19 1'}
      fill="none"
      stroke="#5b5470"
      strokeWidth="4"
      strokeLinecap="round"
    />
    <path d="M42 58Q66 12 100 12t58 46q-58 18-116 0z" fill="#f5a046" />
    <path d="M40 56q60 18 120 0l1 6q-61 18-122 0z" fill="#e98f2f" />
    <circle cx="100" cy="11" r="5" fill="#e98f2f" />
    {mood === 'puzzled' && (
      <path
        d="M168 20q0-12 11-12t11 11q0 8-11 13v6M179 48v1"
        fill="none"
        stroke="#b45309"
        strokeWidth="7"
        strokeLinecap="round"
      />
    )}
  </svg>
)
