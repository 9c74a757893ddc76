import { Check, Eye, Pencil, RefreshCw, RotateCcw, Trash2 } from 'lucide-react'
import type { EditableList } from '@/admin/kit/editableList'
import { toastFailure } from '@/admin/kit/failures'
import { handleRowChangeFailure, useRecordAction } from '@/admin/kit/rowActions'
import type { Column } from '@/admin/kit/DataTable'
import { failureText } from '@/api/request'
import { IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { resetAdminApiKeyQuota, testAdminApiKey } from './service'
import type { ApiKey } from './types'

interface KeyActionsOptions {
  keys: EditableList<ApiKey>
  onReset: (key: ApiKey) => void
  onLogs: (key: ApiKey) => void
  onEdit: (key: ApiKey) => void
  onDelete: (key: ApiKey) => void
}

/** Returns the table column with the buttons for each key. */
export function useApiKeyActions({
  keys,
  onReset,
  onLogs,
  onEdit,
  onDelete,
}: KeyActionsOptions): Column<ApiKey> {
  const [test, isTesting] = useRecordAction(
    async ({ id }: ApiKey) => {
      const { success, message } = await testAdminApiKey(id)
      toast[success ? 'success' : 'error'](message)
    },
    (failure) => toast.error(`Lỗi khi kiểm tra API key: ${failureText(failure) ?? ''}`),
  )
  const [resetQuota, isResetting] = useRecordAction(
    async (key: ApiKey) => {
      await resetAdminApiKeyQuota(key.id)
      toast.success('Reset quota thành công')
      onReset(key)
    },
    (failure) => {
      toastFailure('Không thể reset quota')(failure)
      return handleRowChangeFailure(failure, keys)
    },
  )
  return {
    header: 'Thao tác',
    align: 'right',
    cell: (key) => (
      <div className="ml-auto flex w-30 flex-wrap justify-end">
        <IconButton icon={Eye} label="Xem logs" onClick={() => onLogs(key)} />
        <IconButton
          icon={isResetting(key) ? RefreshCw : RotateCcw}
          iconClass={isResetting(key) ? 'size-5 animate-spin' : undefined}
          label="Reset quota"
          disabled={isResetting(key)}
          onClick={() => resetQuota(key)}
        />
        <IconButton
          icon={isTesting(key) ? RefreshCw : Check}
          iconClass={isTesting(key) ? 'size-5 animate-spin' : undefined}
          label="Kiểm tra"
          disabled={isTesting(key)}
          onClick={() => test(key)}
        />
        <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => onEdit(key)} />
        <IconButton icon={Trash2} label="Xóa" onClick={() => onDelete(key)} />
      </div>
    ),
  }
}
