import { ListOrdered, Pencil, Plus, Sparkles, Trash2, X } from 'lucide-react'
import { adminAddressOf } from '@/admin/addresses'
import { reloadAfterChange } from '@/admin/kit/listChanges'
import { toastFailure } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { useRemoval } from '@/admin/kit/rowActions'
import type { Column } from '@/admin/kit/DataTable'
import { generateContent } from '@/admin/kit/generation'
import { EditDialog, EditPlace, RecordDialog } from '@/admin/kit/overlays'
import { PagedTable } from '@/admin/kit/PagedTable'
import { PageTitle, ShownRows, Thumbnail, activeColumn } from '@/admin/kit/parts'
import { LessonFilter } from '@/admin/records/course/LessonFilter'
import { TaskForm } from '@/admin/records/task/TaskForm'
import type { Task } from '@/admin/records/task/types'
import { serverError } from '@/api/request'
import { Button, IconButton, IconLink } from '@/ui/Button'
import { PageBar } from '@/ui/PageBar'
import { SearchField } from '@/ui/SearchField'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { AiTaskGenerationModal, type TaskGenerationFormValues } from './AiTaskGenerationModal'
import { deleteAdminTask, fetchAdminTasks } from './service'

const noFilters = { lesson: null as { id: number; name: string } | null, search: '' }
const perPage = 15

const loadTasks = ({ lesson, ...query }: typeof noFilters & { page: number }) =>
  fetchAdminTasks({ ...query, lessonId: lesson?.id, limit: perPage })

const columns: Column<Task>[] = [
  { header: 'Hình thu nhỏ', cell: ({ thumbnail }) => <Thumbnail of={thumbnail} /> },
  { header: 'Tên', cell: ({ name }) => <b className="font-semibold">{name}</b> },
  { header: 'Bài học', cell: ({ lessons }) => lessons?.name ?? '-' },
  activeColumn,
]

const loadErrorText = 'Không thể tải danh sách nhiệm vụ'

const saveErrorText = 'Lỗi khi cập nhật nhiệm vụ'

function showGenerationError(failure: unknown) {
  console.error('Error generating task with AI:', failure)
  toastFailure(serverError(failure) ?? 'Không thể tạo nhiệm vụ bằng AI')(failure)
}

/** Focuses the form's heading, which also scrolls to the form below the list. */
const focusHeading = (heading: HTMLElement | null) => heading?.focus()

export default function AdminTaskListPage() {
  const { query, filter, change, goToPage } = useListQuery(noFilters)
  const list = usePagedList({
    query,
    load: loadTasks,
    onFailure: () => toast.error(loadErrorText),
    goToPage,
    perPage,
  })

  const [creating, create] = useOpening<null>()
  const [editing, edit] = useOpening<Task>()
  const [generating, openGeneration] = useOpening<Task | undefined>()

  const [remove, isRemoving] = useRemoval<Task>({
    list,
    question: 'Bạn có chắc chắn muốn xóa nhiệm vụ này không?',
    remove: ({ id }) => deleteAdminTask(id),
    onDone: () => toast.success('Xóa nhiệm vụ thành công'),
    onFailure: toastFailure('Không thể xóa nhiệm vụ'),
  })

  async function generateTasks(task: Task | undefined, values: TaskGenerationFormValues) {
    const { aiProvider, lesson_id, prompt, level, count, study_time, sentences } = values
    await generateContent('tasks', aiProvider, {
      lesson_id,
      task_id: task?.id,
      topic: prompt,
      level,
      task_count: Number(count),
      study_time: Number(study_time),
      sentence_id: sentences,
    })
    const engine = aiProvider === 'gemini' ? 'Gemini' : 'ChatGPT'
    toast.success(`Tạo nhiệm vụ bằng ${engine} thành công`)
  }

  const actions: Column<Task> = {
    header: 'Thao tác',
    align: 'right',
    cell: (task) => (
      <>
        <IconLink
          icon={ListOrdered}
          label="Tác vụ"
          to={adminAddressOf('task', { taskId: task.id })}
        />
        <IconButton
          icon={Sparkles}
          label="Tạo Nhiệm vụ bằng AI"
          onClick={() => openGeneration(task)}
        />
        <IconButton
          icon={Pencil}
          label="Sửa"
          disabled={editing?.isSaving}
          onClick={() => edit(task)}
        />
        <IconButton
          icon={Trash2}
          label="Xóa"
          disabled={isRemoving(task)}
          onClick={() => remove(task)}
        />
      </>
    ),
  }
  const withSuccessToast = (text: string, onSuccess: (task: Task) => void) => (task: Task) => {
    toast.success(text)
    onSuccess(task)
  }

  return (
    <>
      <PageTitle title="Nhiệm vụ">
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => openGeneration(undefined)}>
            <Sparkles aria-hidden className="size-5" /> Gen AI
          </Button>
          <Button onClick={() => create(null)}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Button>
        </div>
      </PageTitle>
      <LessonFilter lesson={query.lesson} filterFromFirstPage={filter} filterOnSamePage={change} />
      <SearchField
        label="Tìm kiếm"
        placeholder="Tìm kiếm nhiệm vụ..."
        className="mb-5 max-w-md"
        pause={500}
        value={query.search}
        onSearch={(search) => filter({ search })}
      />
      <PagedTable
        label="Nhiệm vụ"
        columns={[...columns, actions]}
        list={list}
        loading={<Loading label="Đang tải nhiệm vụ..." className="py-4" />}
        empty="Không tìm thấy nhiệm vụ nào"
        loadErrorText={loadErrorText}
      />
      <PageBar
        currentPage={query.page}
        lastPage={list.lastPage}
        pages={Array.from({ length: list.lastPage }, (_, i) => i + 1)}
        onPageChange={list.pagination.onPageChange}
        back={{ wide: '←', narrow: 'Trước' }}
        forward={{ wide: '→', narrow: 'Sau' }}
      >
        <ShownRows of={list} />
      </PageBar>

      <EditPlace opening={editing} list={list}>
        {({ record, isSaving, close, onSaved }) => (
          <section className="mt-6 rounded-xl border border-line p-4">
            <header className="mb-4 flex items-center justify-between">
              <h2 ref={focusHeading} tabIndex={-1} className="text-lg font-semibold">
                Chỉnh sửa Nhiệm vụ
              </h2>
              <IconButton icon={X} label="Đóng" disabled={isSaving} onClick={close} />
            </header>
            <TaskForm
              id={record.id}
              submitButtonText="Cập nhật Nhiệm vụ"
              onSuccess={withSuccessToast('Cập nhật nhiệm vụ thành công', onSaved)}
              errorText={saveErrorText}
              onCancel={close}
            />
          </section>
        )}
      </EditPlace>
      <EditDialog opening={creating} list={list} title="Thêm Nhiệm vụ Mới">
        {({ close, onSaved }) => (
          <TaskForm
            submitButtonText="Thêm Nhiệm vụ"
            onSuccess={withSuccessToast('Thêm nhiệm vụ thành công', onSaved)}
            errorText={saveErrorText}
            onCancel={close}
          />
        )}
      </EditDialog>
      <RecordDialog
        canLeave
        opening={generating}
        reload={list.refreshSilently}
        size="full"
        title="Tạo Nhiệm vụ bằng AI"
      >
        {({ record, close }) => (
          <AiTaskGenerationModal
            onSubmit={async (values) => {
              await generateTasks(record, values)
              close()
              void reloadAfterChange(list)
            }}
            onError={showGenerationError}
            onCancel={close}
          />
        )}
      </RecordDialog>
    </>
  )
}
