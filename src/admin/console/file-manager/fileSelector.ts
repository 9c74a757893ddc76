import { useNavigate } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { isInternalAddress } from '@/session/redirect'
import { toast } from '@/ui/toast'
import type { StoredFile } from './types'

/**
 * Another admin page can let the user choose a file. It stores its request in `sessionStorage` under
 * `requestKey`, opens the file manager with `selector=true`, and reads the chosen file from `choiceKey`.
 */
const requestKey = 'fileSelector'
const choiceKey = 'fileSelector_selected'

interface FileSelectorRequest {
  /** "audio" allows only audio files. */
  fileType?: unknown
  /** Returned unchanged with the chosen file. */
  fieldId?: unknown
  returnTo?: unknown
}

function readSelectorRequest(): FileSelectorRequest {
  try {
    return (JSON.parse(sessionStorage.getItem(requestKey) ?? '{}') as FileSelectorRequest) ?? {}
  } catch {
    return {}
  }
}

export function useFileSelector(isChoosingFile: boolean) {
  const navigate = useNavigate()
  if (!isChoosingFile) return undefined
  const { fileType, fieldId, returnTo } = readSelectorRequest()
  const isAudio = fileType === 'audio'
  const isAllowedAddress = typeof returnTo === 'string' && isInternalAddress(returnTo)
  const leave = () => void navigate(isAllowedAddress ? returnTo : adminAddresses.home)
  return {
    isAudio,
    leave,
    choose({ id, name, url, mime_type }: StoredFile) {
      if (isAudio && !mime_type?.includes('audio'))
        return toast.error('Vui lòng chọn file âm thanh')
      const choice = { file: { id, name, url, mime_type }, fieldId }
      sessionStorage.setItem(choiceKey, JSON.stringify(choice))
      leave()
    },
  }
}
