import { toFormData } from '@/api/forms'

interface OptionToSend {
  content_type: string
  is_correct: boolean
  text: string
  /** A newly chosen sound or picture. */
  file?: File | null
  /** Where a sound or a picture is, for forms that ask for that. */
  address?: string
  order?: string
  /** As JSON text. */
  metadata?: string | null
}

/** Whether such an option is a sound or a picture, stored as a file. */
export const isFile = (contentType: string) => contentType === 'audio' || contentType === 'image'

/**
 * What the server gets for an option. Forms keep what was entered for another type of content, and the server
 * would take it for the new one: it isn't sent. Without a new file the stored one stays.
 */
export function optionBody(option: OptionToSend) {
  const { content_type, is_correct, text, file, address, order, metadata } = option
  const isStored = isFile(content_type)
  return toFormData([
    ['content_type', content_type],
    ['is_correct', is_correct ? '1' : '0'],
    ['order', order],
    ['content', isStored ? address : text],
    [content_type, isStored ? file : null],
    ['metadata', metadata],
  ])
}
