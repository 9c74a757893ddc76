import { i18n } from '@/i18n'
import { toast } from '@/ui/toast'

const maxFileSize = 1_048_576

/** Returns false and shows a toast if the file has the wrong type or is too large. */
export function checkFileOrShowError(
  file: Blob,
  hasAllowedType: boolean,
  errorKeys: { wrongType: string; tooLarge: string },
): boolean {
  const refuse = (errorKey: string) => {
    toast.error(i18n.t(`studyLists:form.${errorKey}`))
    return false
  }
  if (!hasAllowedType) return refuse(errorKeys.wrongType)
  if (file.size > maxFileSize) return refuse(errorKeys.tooLarge)
  return true
}

export const readAsDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error!))
    reader.readAsDataURL(file)
  })
