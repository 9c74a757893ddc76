import type { EditableList } from '@/admin/kit/editableList'
import type { Opening } from '@/admin/kit/opening'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { toast } from '@/ui/toast'
import { AdminAffiliateForm } from './AdminAffiliateForm'
import { deleteAdminAffiliate } from './service'
import type { AffiliateLink } from './types'

interface AffiliateDialogProps {
  opening: Opening<AffiliateLink | undefined> | null
  list: EditableList<AffiliateLink>
}

export const AffiliateDialog = ({ opening, list }: AffiliateDialogProps) => (
  <EditDialog
    opening={opening}
    list={list}
    size="large"
    title={(link) => (link ? 'Chỉnh sửa Affiliate Link' : 'Thêm Affiliate Link')}
  >
    {({ record, close, onSaved }) => (
      <AdminAffiliateForm affiliate={record} onCancel={close} onSaved={onSaved} />
    )}
  </EditDialog>
)

interface DeleteAffiliateDialogProps {
  opening: Opening<AffiliateLink> | null
  list: Pick<EditableList<AffiliateLink>, 'setRows' | 'reload' | 'refreshSilently'>
}

export const DeleteAffiliateDialog = ({ opening, list }: DeleteAffiliateDialogProps) => (
  <DeleteDialog
    opening={opening}
    list={list}
    title="Xóa Affiliate Link"
    message={({ title }) =>
      `Bạn có chắc chắn muốn xóa affiliate link "${title}"? Hành động này không thể hoàn tác.`
    }
    remove={({ id }) => deleteAdminAffiliate(id)}
    errorText="Không thể xóa affiliate link"
    onDeleted={() => toast.success('Xóa affiliate link thành công')}
  />
)
