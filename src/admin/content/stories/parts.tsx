import { Pause, Play } from 'lucide-react'
import type { ReactNode } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import type { Opening } from '@/admin/kit/opening'
import { DeleteDialog } from '@/admin/kit/overlays'
import { audioProxyUrl } from '@/api/media'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'
import type { useSounds } from '@/ui/useSounds'
import { deleteAdminStory } from './service'
import type { Story } from './types'

interface RecordingButtonProps {
  /** The player that all buttons of a page share, so that only one recording plays at a time. */
  sounds: ReturnType<typeof useSounds>
  /** Stored path of the recording. The button is hidden if there is none. */
  path: string | null | undefined
  title?: string
  children: ReactNode
}

export function RecordingButton({ sounds, path, title, children }: RecordingButtonProps) {
  if (!path) return null
  const address = audioProxyUrl(path)
  const isPlaying = sounds.current === address
  const Icon = isPlaying ? Pause : Play
  return (
    <Button
      look="secondary"
      title={title}
      aria-pressed={isPlaying}
      data-fast-presses="all"
      className="text-sm"
      onClick={() => sounds.toggle(address)}
    >
      <Icon aria-hidden className="size-4" /> {children}
    </Button>
  )
}

interface StoryDeleteDialogProps {
  opening: Opening<Story> | null
  list: Pick<EditableList<Story>, 'setRows' | 'reload' | 'refreshSilently'>
}

export const StoryDeleteDialog = ({ opening, list }: StoryDeleteDialogProps) => (
  <DeleteDialog
    opening={opening}
    list={list}
    title="Xóa câu truyện"
    message={({ title }) =>
      `Bạn có chắc chắn muốn xóa câu truyện "${title}"? Hành động này không thể hoàn tác.`
    }
    remove={({ id }) => deleteAdminStory(id)}
    errorText="Không thể xóa câu truyện"
    onDeleted={() => toast.success('Xóa câu truyện thành công')}
  />
)
