export function isJson(text: string) {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

const maxPictureSize = 5 * 1024 * 1024

/** Returns an error text if the file can't be used as a picture. */
export function findPictureProblem({ type, size }: File) {
  if (!type.startsWith('image/')) return 'Vui lòng chọn file hình ảnh'
  return size > maxPictureSize && 'Kích thước file không được vượt quá 5MB'
}
