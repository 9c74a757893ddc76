import { toFormData } from '@/api/forms'

interface OptionToSend {
  content_type: string
  is_correct: boolean
  text: string
  file?: File | null
  /** URL of a sound or picture, from forms that have a field for the URL instead of a file. */
  fileUrl?: string
  order?: string
  /** JSON text. */
  metadata?: string | null
}

export const isFileContent = (contentType: string): contentType is 'audio' | 'image' =>
  contentType === 'audio' || contentType === 'image'

/**
 * Builds the request body for an option. Forms keep the values entered for other content types, so only the value
 * for the current type is sent. If no new file was chosen, the server keeps the stored one.
 */
export function createOptionBody(option: OptionToSend) {
  const { content_type, is_correct, text, file, fileUrl, order, metadata } = option
  const isFile = isFileContent(content_type)
  return toFormData([
    ['content_type', content_type],
    ['is_correct', is_correct ? '1' : '0'],
    ['order', order],
    ['content', isFile ? fileUrl : text],
    [content_type, isFile ? file : null], // the field of a file is called "image" or "audio"
    ['metadata', metadata],
  ])
}
