import { FileJson, Plus } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import {
  duplicateWarning,
  refreshAfterFailure,
  editablePart,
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

const successOnShow = 3000

export default function AdminTaskProgressPage() {
  const { taskId = '' } = useParams()
  return <Steps key={taskId} taskId={taskId} />
}

function Steps({ taskId }: { taskId: string }) {
  const [search, setSearch] = useState('')
  const loaded = useLoaded(search, async (text) => {
    const answer = await fetchAdminTaskProgresses(taskId, text)
    return { steps: answer.data, isSearched: text.trim() !== '' }
  })
  const { data, loading, failure, reload, refreshSilently } = loaded
  const list = { ...editablePart(loaded, 'steps'), reload }

  const [success, setSuccess] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setSuccess(''), successOnShow)
    return () => clearTimeout(timer)
  }, [success])

  const [problem, setProblem] = useState('')
  const succeeded = (text: string) => {
    setProblem('')
    setSuccess(text)
  }
  const failed = (log: string, text: string) => (failure: unknown, reason?: string) => {
    console.error(log, failure)
    setProblem(reason ? `${text}: ${reason}` : text)
  }

  const [editing, openForm] = useOpening<TaskProgress | undefined>()
  const [importing, openImport] = useOpening<null>()
  const [deleting, askToDelete] = useOpening<TaskProgress>()
  const [deletingAll, askToDeleteAll] = useOpening<number[]>()

  /** What changes the whole list stands in for it while it runs. */
  const [change, isChanging] = useAction(
    async (request: () => Promise<unknown>, done: string, onFailure: (reason: unknown) => void) => {
      try {
        await request()
      } catch (reason) {
        onFailure(reason)
        return refreshAfterFailure(reason, refreshSilently)
      }
      succeeded(done)
      reload()
    },
  )

  /** What failed shows where it was asked for. An older failure says nothing about the next dialog. */
  const afresh =
    <T,>(open: (record: T) => void) =>
    (record: T) => {
      setProblem('')
      open(record)
    }
  const edit = afresh(openForm)
  const text = problem || (failure ? 'Không thể tải danh sách Task Progress' : '')
  const problemHere = problem && (
    <div className="my-3">
      <Notice kind="error">{problem}</Notice>
    </div>
  )
  const rethrow = (show: (reason: unknown) => void) => (reason: unknown) => {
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
          <Button look="secondary" onClick={() => afresh(openImport)(null)}>
            <FileJson aria-hidden className="size-5" /> Import tác vụ
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Button>
        </div>
      </PageTitle>
      <div className="mb-4 space-y-3">
        {success && <Notice kind="success">{success}</Notice>}
        {text && <Notice kind="error">{text}</Notice>}
        <TextField
          label="Tìm kiếm"
          type="search"
          className="max-w-md"
          placeholder="Tìm kiếm tác vụ..."
          value={search}
          onChange={afresh(setSearch)}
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
            onDelete={afresh(askToDelete)}
            onBulkDelete={afresh(askToDeleteAll)}
            onDuplicate={(id) =>
              change(
                () => duplicateAdminTaskProgress(taskId, id),
                'Tác vụ đã được nhân bản thành công',
                (reason) =>
                  failed('Error duplicating task:', 'Không thể nhân bản tác vụ')(
                    reason,
                    duplicateWarning(reason),
                  ),
              )
            }
            onReorder={(places) =>
              change(
                async () => {
                  await reorderAdminTaskProgresses(taskId, places)
                  const orders = new Map(places.map(({ id, order }) => [id, order]))
                  list.setRows((steps) =>
                    steps.map((step) => ({ ...step, order: orders.get(step.id) ?? step.order })),
                  )
                },
                'Thứ tự tác vụ đã được cập nhật thành công',
                failed('Error reordering tasks:', 'Không thể cập nhật thứ tự tác vụ'),
              )
            }
          />
        )}
      </KeepHeight>

      <EditDialog
        opening={editing}
        rows={list}
        title={(step) => (step ? 'Sửa tác vụ' : 'Tạo tác vụ')}
      >
        {({ record, close, onSaved }) => (
          <>
            {problemHere}
            <TaskProgressForm
              taskId={taskId}
              taskProgress={record}
              onClose={close}
              onSaved={(sent) => {
                onSaved(sent)
                succeeded(`Tác vụ đã được ${record ? 'cập nhật' : 'tạo'} thành công`)
              }}
              onFailure={failed('Error saving task:', 'Không thể lưu tác vụ')}
            />
          </>
        )}
      </EditDialog>
      <EditDialog canLeave opening={importing} rows={list} title="Import tác vụ">
        {({ close, onSaved }) => (
          <>
            {problemHere}
            <TaskProgressImportForm
              taskId={taskId}
              onClose={close}
              onImported={() => {
                onSaved(null)
                succeeded('Tác vụ đã được import thành công')
              }}
              onFailure={failed('Error importing task:', 'Không thể import tác vụ')}
            />
          </>
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        rows={list}
        title="Xác nhận xóa tác vụ"
        message={({ name }) => (
          <>
            Bạn có chắc muốn xóa tác vụ "{name || 'này'}"?{problemHere}
          </>
        )}
        remove={({ id }) =>
          deleteAdminTaskProgress(taskId, id).catch(
            rethrow(failed('Error deleting task:', 'Không thể xóa tác vụ')),
          )
        }
        onDeleted={() => succeeded('Tác vụ đã được xóa thành công')}
      />
      <ConfirmDialog
        opening={deletingAll}
        reload={refreshSilently}
        title="Xác nhận xóa nhiều tác vụ"
        message={({ length }) => (
          <>
            Bạn có chắc muốn xóa {length} tác vụ đã chọn?{problemHere}
          </>
        )}
        action={(ids) =>
          bulkDeleteAdminTaskProgresses(taskId, ids).catch(
            rethrow(failed('Error bulk deleting tasks:', 'Không thể xóa nhiều tác vụ')),
          )
        }
        onDone={(ids) => {
          succeeded(`${ids.length} tác vụ đã được xóa thành công`)
          applyRowChange(list, ids, 'gone')
        }}
      />
    </>
  )
}
