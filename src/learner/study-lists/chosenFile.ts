import { i18n } from '@/i18n'
import { toast } from '@/ui/toast'

const largest = 1_048_576

/** Whether a chosen file can be taken; a message says why not. Its texts lie under "studyLists:form". */
export function canTake(
  file: Blob,
  isRightType: boolean,
  texts: { wrongType: string; tooLarge: string },
): boolean {
  const fault = !isRightType ? texts.wrongType : file.size > largest ? texts.tooLarge : null
  if (fault) toast.error(i18n.t(`studyLists:form.${fault}`))
  return !fault
}

/** The file as a text that holds it. */
export const dataUrlOf = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error!))
    reader.readAsDataURL(file)
  })
