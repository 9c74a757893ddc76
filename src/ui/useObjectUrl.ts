import { useEffect, useState } from 'react'

/** Returns a URL to show or play a chosen file. The URL is released when the component unmounts. */
export function useObjectUrl(file: Blob | null | undefined) {
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    if (!file) return undefined
    const url = URL.createObjectURL(file)
    setAddress(url)
    return () => {
      URL.revokeObjectURL(url)
      setAddress(undefined)
    }
  }, [file])
  return address
}
