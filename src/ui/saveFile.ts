/** Hands bytes or text to the browser as a download. */
export function saveFile(name: string, content: BlobPart, type = 'application/octet-stream') {
  const blob = content instanceof Blob ? content : new Blob([content], { type })
  const address = URL.createObjectURL(blob)
  const link = document.createElement('a')
  link.href = address
  link.download = name
  link.click()
  // Some browsers fetch the address only after the press.
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
