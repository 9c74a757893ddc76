/** What forms check before they send. */

export function isJson(text: string) {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

const largestPicture = 5 * 1024 * 1024

/** Why a file can't be taken as a picture. */
export function pictureProblem({ type, size }: File) {
  if (!type.startsWith('image/')) return 'Vui lòng chọn file hình ảnh'
  return size > largestPicture && 'Kích thước file không được vượt quá 5MB'
}
