import { useEffect, useState } from 'react'

/** An address under which a chosen file can be shown or played; it is released with its component. */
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
