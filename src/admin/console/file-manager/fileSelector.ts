import { useNavigate } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { isOwnAddress } from '@/session/redirect'
import { toast } from '@/ui/toast'
import type { StoredFile } from './types'

/**
 * How another admin page has a file chosen: it writes its request under this key of the tab's storage, opens
 * the file manager with `selector=true`, and finds the choice under the other key.
 */
const requestKey = 'fileSelector'
const choiceKey = 'fileSelector_selected'

interface FileSelectorRequest {
  /** "audio" allows recordings alone. */
  fileType?: unknown
  /** Handed back with the choice. */
  fieldId?: unknown
  returnTo?: unknown
}

function readRequest(): FileSelectorRequest {
  try {
    return (JSON.parse(sessionStorage.getItem(requestKey) ?? '{}') as FileSelectorRequest) ?? {}
  } catch {
    return {}
  }
}

export function useFileSelector(isOn: boolean) {
  const navigate = useNavigate()
  if (!isOn) return undefined
  const { fileType, fieldId, returnTo } = readRequest()
  const isAudio = fileType === 'audio'
  const isOwn = typeof returnTo === 'string' && isOwnAddress(returnTo)
  const leave = () => void navigate(isOwn ? returnTo : adminAddresses.home)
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
