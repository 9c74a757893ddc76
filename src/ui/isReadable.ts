/** Returns false if the chosen file has changed on the disk since then. Browsers refuse to read such a file. */
export const isReadable = (file: File) =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => true,
      () => false,
    )
