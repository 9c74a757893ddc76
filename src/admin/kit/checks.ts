import { isReadable } from '@/ui/isReadable'

export function isJson(text: string) {
  try {
    JSON.parse(text)
    return true
  } catch {
    return false
  }
}

/**
 * Returns an error text if a number contains a point that separates thousands. Vietnamese people write 199000 as
 * "199.000", which browsers read as 199. They also ignore the second point while somebody types "1.990.000".
 */
export const findThousandsSeparator = (number: string) =>
  /^-?[1-9]\d{0,2}\.\d{3}/.test(number) && `Hãy viết ${number.replace('.', '')}, không có dấu chấm`

const maxPictureSize = 5 * 1024 * 1024

/** Returns an error text if the file can't be used as a picture. */
export function findPictureProblem({ type, size }: File) {
  if (!type.startsWith('image/')) return 'Vui lòng chọn file hình ảnh'
  return size > maxPictureSize && 'Kích thước file không được vượt quá 5MB'
}

/**
 * Returns an error text for each field with a file that has changed on the disk since it was chosen.
 * Browsers refuse to send such a file, which looks like a lost response. A field's value can also
 * be a list of rows with files.
 */
export async function findChangedFiles(values: object) {
  const errors: Record<string, string> = {}
  for (const [field, value] of Object.entries(values)) {
    for (const item of [value].flat()) {
      const file: unknown = item?.file ?? item
      if (file instanceof File && !(await isReadable(file))) errors[field] = changedFileText
    }
  }
  return errors
}

export const changedFileText = 'File đã thay đổi sau khi được chọn. Vui lòng chọn lại.'
