import { useState } from 'react'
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

/**
 * Reads chosen files at once, because they could be changed or deleted before the form is saved. The form can't
 * be saved while `isReading` is true.
 */
export function useFileReader() {
  const [runningCount, setRunningCount] = useState(0)
  async function read<Result>(result: Promise<Result>, onRead: (result: Result) => void) {
    setRunningCount((count) => count + 1)
    await result.then(onRead, () => toast.error(i18n.t('studyLists:loadError')))
    setRunningCount((count) => count - 1)
  }
  return { read, isReading: runningCount > 0 }
}

export const copyFile = async (file: File) =>
  new File([await file.arrayBuffer()], file.name, { type: file.type })

export const readAsDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error!))
    reader.readAsDataURL(file)
  })
