import type { ReloadableList } from '@/admin/kit/editableList'
import { reloadAfterChange } from '@/admin/kit/listChanges'
import type { Opening } from '@/admin/kit/opening'
import { ConfirmDialog } from '@/admin/kit/overlays'
import { toast } from '@/ui/toast'

interface SentenceAudioGenerationDialogProps {
  opening: Opening<unknown> | null
  generate: () => Promise<unknown>
  list: ReloadableList
}

/** Asks for confirmation before speech is generated for all sentences. */
export const SentenceAudioGenerationDialog = ({
  opening,
  generate,
  list,
}: SentenceAudioGenerationDialogProps) => (
  <ConfirmDialog
    opening={opening}
    title="Tự động tạo audio cho câu"
    message={() => 'Bạn có chắc chắn muốn tạo audio cho tất cả câu?'}
    confirm="Xác nhận"
    look="primary"
    action={generate}
    reloadAfterFailure={list.refreshSilently}
    canLeave
    onDone={() => {
      toast.success('Đã tạo audio cho tất cả câu')
      void reloadAfterChange(list)
    }}
  />
)
