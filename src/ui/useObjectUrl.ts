import { useEffect, useState } from 'react'

/** Returns a URL to show or play a chosen file. The URL is released when the component unmounts. */
export function useObjectUrl(file: Blob | null | undefined) {
  const [objectUrl, setObjectUrl] = useState<string>()
  useEffect(() => {
    if (!file) return undefined
    const url = URL.createObjectURL(file)
    setObjectUrl(url)
    return () => {
      URL.revokeObjectURL(url)
      setObjectUrl(undefined)
    }
  }, [file])
  return objectUrl
}
