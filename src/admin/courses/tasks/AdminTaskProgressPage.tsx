import { FileJson, Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import {
  getLostResponseWarning,
  refreshAfterFailure,
  toEditableListFromField,
  applyRowChange,
  useOpening,
} from '@/admin/kit/actions'
import { ConfirmDialog, DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { TextField } from '@/ui/fields'
import { KeepHeight } from '@/ui/KeepHeight'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { TaskProgressForm } from './TaskProgressForm'
import { TaskProgressImportForm } from './TaskProgressImportForm'
import { TaskProgressTable } from './TaskProgressTable'
import {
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
  const [search, setSearch] = useState('')
  const loadedSteps = useLoaded(search, async (searchText) => {
    const response = await fetchAdminTaskProgresses(taskId, searchText)
    return { steps: response.data, isSearched: searchText.trim() !== '' }
  })
  const { data, loading, failure, reload, refreshSilently } = loadedSteps
  const list = { ...toEditableListFromField(loadedSteps, 'steps'), reload }

  const [success, setSuccess] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setSuccess(''), successDuration)
    return () => clearTimeout(timer)
  }, [success])

  const [errorText, setErrorText] = useState('')
  const showSuccess = (text: string) => {
    setErrorText('')
    setSuccess(text)
  }
  const createErrorHandler = (log: string, text: string) => (failure: unknown, reason?: string) => {
    console.error(log, failure)
    setErrorText(reason ? `${text}: ${reason}` : text)
  }

  const [editing, openForm] = useOpening<TaskProgress | undefined>()
  const [importing, openImport] = useOpening<null>()
  const [deleting, openDeleteDialog] = useOpening<TaskProgress>()
  const [deletingAll, openBulkDeleteDialog] = useOpening<number[]>()

  // Runs a request that changes the whole list. A loading indicator replaces the list meanwhile.
  const [runListChange, isChanging] = useAction(
    async (
      request: () => Promise<unknown>,
      successText: string,
      onFailure: (reason: unknown) => void,
    ) => {
      try {
        await request()
      } catch (reason) {
        onFailure(reason)
        return refreshAfterFailure(reason, refreshSilently)
      }
      showSuccess(successText)
      reload()
    },
  )

  // Dialogs show the error of their own request, so clear an earlier error before opening one.
  const withoutOldError =
    <T,>(open: (record: T) => void) =>
    (record: T) => {
      setErrorText('')
      open(record)
    }
  const edit = withoutOldError(openForm)
  const pageErrorText = errorText || (failure ? 'Không thể tải danh sách Task Progress' : '')
  const errorInDialog = errorText && (
    <div className="my-3">
      <Notice kind="error">{errorText}</Notice>
    </div>
  )
  const andRethrow = (show: (reason: unknown) => void) => (reason: unknown) => {
    show(reason)
    throw reason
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
          <Button look="secondary" onClick={() => withoutOldError(openImport)(null)}>
            <FileJson aria-hidden className="size-5" /> Import tác vụ
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Button>
        </div>
      </PageTitle>
      <div className="mb-4 space-y-3">
        {success && <Notice kind="success">{success}</Notice>}
        {pageErrorText && <Notice kind="error">{pageErrorText}</Notice>}
        <TextField
          label="Tìm kiếm"
          type="search"
          className="max-w-md"
          placeholder="Tìm kiếm tác vụ..."
          value={search}
          onChange={withoutOldError(setSearch)}
        />
      </div>
      <KeepHeight while={loading || isChanging}>
        {loading || isChanging ? (
          <Loading label="Đang tải danh sách tác vụ..." />
        ) : (
          <TaskProgressTable
            tasks={data?.steps ?? []}
            isSearched={data?.isSearched}
            onEdit={edit}
            onDelete={withoutOldError(openDeleteDialog)}
            onBulkDelete={withoutOldError(openBulkDeleteDialog)}
            onDuplicate={(id) =>
              runListChange(
                () => duplicateAdminTaskProgress(taskId, id),
                'Tác vụ đã được nhân bản thành công',
                (reason) =>
                  createErrorHandler('Error duplicating task:', 'Không thể nhân bản tác vụ')(
                    reason,
                    getLostResponseWarning(reason),
                  ),
              )
            }
            onReorder={(places) =>
              runListChange(
                async () => {
                  await reorderAdminTaskProgresses(taskId, places)
                  const orders = new Map(places.map(({ id, order }) => [id, order]))
                  list.setRows((steps) =>
                    steps.map((step) => ({ ...step, order: orders.get(step.id) ?? step.order })),
                  )
                },
                'Thứ tự tác vụ đã được cập nhật thành công',
                createErrorHandler('Error reordering tasks:', 'Không thể cập nhật thứ tự tác vụ'),
              )
            }
          />
        )}
      </KeepHeight>

      <EditDialog
        opening={editing}
        list={list}
        title={(step) => (step ? 'Sửa tác vụ' : 'Tạo tác vụ')}
      >
        {({ record, close, onSaved }) => (
          <>
            {errorInDialog}
            <TaskProgressForm
              taskId={taskId}
              taskProgress={record}
              onClose={close}
              onSaved={(sent) => {
                onSaved(sent)
                showSuccess(`Tác vụ đã được ${record ? 'cập nhật' : 'tạo'} thành công`)
              }}
              onFailure={createErrorHandler('Error saving task:', 'Không thể lưu tác vụ')}
            />
          </>
        )}
      </EditDialog>
      <EditDialog canLeave opening={importing} list={list} title="Import tác vụ">
        {({ close, onSaved }) => (
          <>
            {errorInDialog}
            <TaskProgressImportForm
              taskId={taskId}
              onClose={close}
              onImported={() => {
                onSaved(null)
                showSuccess('Tác vụ đã được import thành công')
              }}
              onFailure={createErrorHandler('Error importing task:', 'Không thể import tác vụ')}
            />
          </>
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title="Xác nhận xóa tác vụ"
        message={({ name }) => (
          <>
            Bạn có chắc muốn xóa tác vụ "{name || 'này'}"?{errorInDialog}
          </>
        )}
        remove={({ id }) =>
          deleteAdminTaskProgress(taskId, id).catch(
            andRethrow(createErrorHandler('Error deleting task:', 'Không thể xóa tác vụ')),
          )
        }
        onDeleted={() => showSuccess('Tác vụ đã được xóa thành công')}
      />
      <ConfirmDialog
        opening={deletingAll}
        reloadAfterFailure={refreshSilently}
        title="Xác nhận xóa nhiều tác vụ"
        message={({ length }) => (
          <>
            Bạn có chắc muốn xóa {length} tác vụ đã chọn?{errorInDialog}
          </>
        )}
        action={(ids) =>
          bulkDeleteAdminTaskProgresses(taskId, ids).catch(
            andRethrow(
              createErrorHandler('Error bulk deleting tasks:', 'Không thể xóa nhiều tác vụ'),
            ),
          )
        }
        onDone={(ids) => {
          showSuccess(`${ids.length} tác vụ đã được xóa thành công`)
          applyRowChange(list, ids, 'deleted')
        }}
      />
    </>
  )
}
