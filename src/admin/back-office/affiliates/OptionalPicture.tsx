import { useState } from 'react'

/** Shows the picture at a URL, or nothing if it can't be loaded. */
export function OptionalPicture({
  address,
  className,
}: {
  address?: string | null
  className: string
}) {
  const [failedAddress, setFailedAddress] = useState('')
  if (!address || address === failedAddress) return null
  return (
    <img
      src={address}
      alt=""
      onError={() => setFailedAddress(address)}
      className={`shrink-0 rounded-lg object-cover ${className}`}
    />
  )
}
