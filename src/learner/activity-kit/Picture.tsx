import { useState } from 'react'
import { storageUrl } from '@/api/media'

interface Props {
  /** Path in the file storage. Without a path, or if loading fails, the fallback is shown. */
  path: string | null | undefined
  fallback: string
  alt: string
  className: string
}

export function Picture({ path, fallback, alt, className }: Props) {
  const [brokenPath, setBrokenPath] = useState<string>()
  return (
    <img
      alt={alt}
      className={className}
      src={path && path !== brokenPath ? storageUrl(path) : fallback}
      onError={() => path && setBrokenPath(path)}
    />
  )
}
