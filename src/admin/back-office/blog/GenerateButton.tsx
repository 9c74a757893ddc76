import { Sparkles } from 'lucide-react'
import type { ReloadableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import { getLostResponseWarning } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { Modal } from '@/admin/kit/overlays'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { AdminBlogGenerateModal } from './AdminBlogGenerateModal'
import { type BlogGeneration, generateAdminBlogPosts } from './service'

/**
 * Opens the dialog that generates posts. The server generates them after its response, so the reloaded list
 * may not contain them yet.
 */
export function GenerateButton({ list }: { list: ReloadableList }) {
  const [opening, open] = useOpening<null>()
  const [generate, busy] = useAction(async (options: BlogGeneration) => {
    try {
      await generateAdminBlogPosts(options)
    } catch (failure) {
      toast.error('Không thể tạo bài viết tự động', getLostResponseWarning(failure))
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    toast.success('Đang tiến hành tạo bài viết tự động')
    opening?.close()
    void reloadAfterChange(list)
  })
  return (
    <>
      <Button look="secondary" onClick={() => open(null)}>
        <Sparkles aria-hidden className="size-5" /> Tạo bài viết tự động
      </Button>
      {opening && (
        <Modal
          isOpen
          size="small"
          title="Tạo bài viết tự động"
          isBusy={busy}
          onClose={opening.close}
        >
          <AdminBlogGenerateModal onGenerate={generate} onClose={opening.close} isLoading={busy} />
        </Modal>
      )}
    </>
  )
}
