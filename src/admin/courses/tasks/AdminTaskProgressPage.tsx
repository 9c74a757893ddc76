import { FileJson, Plus } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import { getLostResponseWarning } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { handleRowChangeFailure, useRecordAction } from '@/admin/kit/rowActions'
import { BulkDeleteDialog, DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { useSelection } from '@/admin/kit/useSelection'
import { Button } from '@/ui/Button'
import { Notice } from '@/ui/Notice'
import { SearchField } from '@/ui/SearchField'
import { toast } from '@/ui/toast'
import { useFocusAfterClosing } from '@/ui/useFocusAfterClosing'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { StepOrder } from './StepOrder'
import { getStepTitle } from './stepParts'
import { TaskProgressForm } from './TaskProgressForm'
import { TaskProgressImportForm } from './TaskProgressImportForm'
import { TaskProgressTable } from './TaskProgressTable'
import {
  type StepPlace,
  bulkDeleteAdminTaskProgresses,
  deleteAdminTaskProgress,
  duplicateAdminTaskProgress,
  fetchAdminTaskProgresses,
  reorderAdminTaskProgresses,
} from './service'
import type { TaskProgress } from './types'

const successDuration = 3000

export default function AdminTaskProgressPage() {
  const { taskId = '' } = useParams()
  return <Steps key={taskId} taskId={taskId} />
}

function Steps({ taskId }: { taskId: string }) {
  const { query, filter, goToPage } = useListQuery({ search: '' })
  const list = usePagedList({
    query,
    load: ({ search }) => fetchAdminTaskProgresses(taskId, search),
    goToPage,
  })
  const selection = useSelection({ list, label: getStepTitle })
  const { chosen, deselect } = selection
  const [isReordering, setIsReordering] = useState(false)
  const reorderButton = useFocusAfterClosing(isReordering)
  const steps = useRef<HTMLDivElement>(null)
  useRestoredFocus(steps)

  const [success, setSuccess] = useState('')
  useEffect(() => {
    // A newer text that isn't rendered yet must stay.
    const clear = () => setSuccess((current) => (current === success ? '' : current))
    const timer = setTimeout(clear, successDuration)
    return () => clearTimeout(timer)
  }, [success])

  const [editing, edit] = useOpening<TaskProgress | undefined>()
  const [importing, openImport] = useOpening<null>()
  const [deleting, openDeleteDialog] = useOpening<TaskProgress>()
  const [deletingChosen, openBulkDeleteDialog] = useOpening<null>()

  const [duplicate, isDuplicating] = useRecordAction<TaskProgress>(
    async ({ id }) => {
      await duplicateAdminTaskProgress(taskId, id)
      setSuccess('Tác vụ đã được nhân bản thành công')
      await reloadAfterChange(list)
    },
    (failure) => {
      toast.error('Không thể nhân bản tác vụ', getLostResponseWarning(failure))
      return handleRowChangeFailure(failure, list)
    },
  )

  async function saveOrder(places: StepPlace[]) {
    try {
      await reorderAdminTaskProgresses(taskId, places)
    } catch (failure) {
      toast.error('Không thể cập nhật thứ tự tác vụ')
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    const orders = new Map(places.map(({ id, order }) => [id, order]))
    list.setRows((steps) =>
      steps.map((step) => ({ ...step, order: orders.get(step.id) ?? step.order })),
    )
    list.refreshSilently()
    setIsReordering(false)
    setSuccess('Thứ tự tác vụ đã được cập nhật thành công')
  }

  return (
    <>
      <Breadcrumb
        items={[
          { label: 'Trang chủ', link: adminAddresses.home },
          { label: 'Nhiệm vụ', link: adminAddresses.tasks },
          { label: 'Tác vụ', link: '#' },
        ]}
      />
      <PageTitle title="Tác vụ">
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => openImport(null)}>
            <FileJson aria-hidden className="size-5" /> Import tác vụ
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Button>
        </div>
      </PageTitle>
      <div className="mb-4 space-y-3">
        {success && <Notice kind="success">{success}</Notice>}
        <SearchField
          label="Tìm kiếm"
          className="max-w-md"
          placeholder="Tìm kiếm tác vụ..."
          disabled={isReordering}
          value={query.search}
          onSearch={(search) => {
            deselect(chosen)
            filter({ search })
          }}
        />
      </div>
      <div ref={steps}>
        {isReordering ? (
          <StepOrder steps={list.rows} onSave={saveOrder} onCancel={() => setIsReordering(false)} />
        ) : (
          <TaskProgressTable
            list={list}
            hasAllSteps={!query.search.trim() && !list.loading && !list.failure}
            selection={selection}
            onEdit={edit}
            onDelete={openDeleteDialog}
            onBulkDelete={() => openBulkDeleteDialog(null)}
            onDuplicate={duplicate}
            isDuplicating={isDuplicating}
            onReorder={() => {
              deselect(chosen)
              setIsReordering(true)
            }}
            reorderButton={reorderButton}
          />
        )}
      </div>

      <EditDialog
        opening={editing}
        list={list}
        title={(step) => (step ? 'Sửa tác vụ' : 'Tạo tác vụ')}
      >
        {({ record, close, onSaved }) => (
          <TaskProgressForm
            taskId={taskId}
            taskProgress={record}
            onClose={close}
            onSaved={(sent) => {
              onSaved(sent)
              setSuccess(`Tác vụ đã được ${record ? 'cập nhật' : 'tạo'} thành công`)
            }}
          />
        )}
      </EditDialog>
      <EditDialog canLeave opening={importing} list={list} title="Import tác vụ">
        {({ close, onSaved }) => (
          <TaskProgressImportForm
            taskId={taskId}
            onClose={close}
            onImported={() => {
              onSaved()
              setSuccess('Tác vụ đã được import thành công')
            }}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title="Xác nhận xóa tác vụ"
        message={({ name }) => `Bạn có chắc muốn xóa tác vụ "${name || 'này'}"?`}
        remove={({ id }) => deleteAdminTaskProgress(taskId, id)}
        errorText="Không thể xóa tác vụ"
        onDeleted={({ id }) => {
          deselect([id])
          setSuccess('Tác vụ đã được xóa thành công')
        }}
      />
      <BulkDeleteDialog
        opening={deletingChosen}
        selection={selection}
        list={list}
        title="Xác nhận xóa nhiều tác vụ"
        message={(count) => `Bạn có chắc muốn xóa ${count} tác vụ đã chọn?`}
        remove={(ids) => bulkDeleteAdminTaskProgresses(taskId, ids)}
        errorText="Không thể xóa nhiều tác vụ"
        onDeleted={(count) => setSuccess(`${count} tác vụ đã được xóa thành công`)}
      />
    </>
  )
}
