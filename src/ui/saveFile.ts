/** Downloads text or bytes as a file. */
export function saveFile(name: string, content: BlobPart, type = 'application/octet-stream') {
  const blob = content instanceof Blob ? content : new Blob([content], { type })
  const address = URL.createObjectURL(blob)
  const link = document.createElement('a')
  link.href = address
  link.download = name
  link.click()
  // Some browsers read the URL only some time after the click.
  setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
