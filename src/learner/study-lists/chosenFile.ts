import { useState } from 'react'
import { i18n } from '@/i18n'
import { toast } from '@/ui/toast'
import { useLatestRunCheck } from '@/ui/useLoaded'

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
 * Reads the files chosen for one field. A file is read at once, because it could be changed or deleted before the form
 * is saved. If the user chooses another file meanwhile, only the last one counts. The form can't be saved while
 * `isReading` is true.
 */
export function useFileReader() {
  const startReading = useLatestRunCheck()
  const [isReading, setReading] = useState(false)
  async function read<Result>(result: Promise<Result>, onRead: (result: Result) => void) {
    const isLastChosen = startReading()
    setReading(true)
    await result.then(
      (content) => isLastChosen() && onRead(content),
      () => isLastChosen() && toast.error(i18n.t('studyLists:loadError')),
    )
    if (isLastChosen()) setReading(false)
  }
  return { read, isReading }
}

export const copyFile = async (file: File | null) =>
  file && new File([await file.arrayBuffer()], file.name, { type: file.type })

export const readAsDataUrl = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error!))
    reader.readAsDataURL(file)
  })
