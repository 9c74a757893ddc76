import { useState } from 'react'

/** A picture at an address that somebody typed; it hides when nothing is there. */
export function OptionalPicture({
  address,
  className,
}: {
  address?: string | null
  className: string
}) {
  const [missing, setMissing] = useState('')
  if (!address || address === missing) return null
  return (
    <img
      src={address}
      alt=""
      onError={() => setMissing(address)}
      className={`shrink-0 rounded-lg object-cover ${className}`}
    />
  )
}
