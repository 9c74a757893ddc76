import { type EditedRows, type Opening, rowSaved } from '@/admin/kit/actions'
import { ConfirmDialog, RecordDialog } from '@/admin/kit/overlays'
import { toast, toastFailure } from '@/ui/toast'
import { AdminAffiliateForm } from './AdminAffiliateForm'
import { deleteAdminAffiliate } from './service'
import type { AffiliateLink } from './types'

interface AffiliateDialogProps {
  opening: Opening<AffiliateLink | undefined> | null
  rows: EditedRows<AffiliateLink>
}

export const AffiliateDialog = ({ opening, rows }: AffiliateDialogProps) => (
  <RecordDialog
    opening={opening}
    size="large"
    title={(link) => (link ? 'Chỉnh sửa Affiliate Link' : 'Thêm Affiliate Link')}
  >
    {({ record, close }) => (
      <AdminAffiliateForm
        affiliate={record}
        onCancel={close}
        onSaved={rowSaved(rows, { record, close })}
      />
    )}
  </RecordDialog>
)

interface DeleteAffiliateDialogProps {
  opening: Opening<AffiliateLink> | null
  onDone: (link: AffiliateLink) => void
}

export const DeleteAffiliateDialog = ({ opening, onDone }: DeleteAffiliateDialogProps) => (
  <ConfirmDialog
    opening={opening}
    title="Xóa Affiliate Link"
    message={({ title }) =>
      `Bạn có chắc chắn muốn xóa affiliate link "${title}"? Hành động này không thể hoàn tác.`
    }
    action={({ id }) =>
      deleteAdminAffiliate(id).catch(toastFailure('Không thể xóa affiliate link'))
    }
    onDone={(link) => {
      toast.success('Xóa affiliate link thành công')
      onDone(link)
    }}
  />
)
