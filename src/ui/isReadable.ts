/** Returns false if the file has changed since the user chose it. Browsers refuse to read such a file. */
export const isReadable = (file: File) =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => true,
      () => false,
    )
