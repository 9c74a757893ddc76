import { Plus } from 'lucide-react'
import type { EditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { DeleteDialog, EditPlace } from '@/admin/kit/overlays'
import type { ExamQuestionOption } from '@/records/exam'
import { Button } from '@/ui/Button'
import { useFocusAfterClosing } from '@/ui/useFocusAfterClosing'
import {
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  updateAdminExamQuestionOption,
} from '../service'
import { ExamQuestionOptionForm } from './ExamQuestionOptionForm'
import { ExamQuestionOptionTable } from './ExamQuestionOptionTable'

interface ExamQuestionOptionManagerProps {
  questionId: string
  options: ExamQuestionOption[]
  optionList: EditableList<ExamQuestionOption>
}

/** Lists the options of a question, with a form to add or edit one option at a time. */
export function ExamQuestionOptionManager({
  questionId,
  options,
  optionList,
}: ExamQuestionOptionManagerProps) {
  const [editing, edit] = useOpening<ExamQuestionOption | undefined>()
  const [deleting, openDeleteDialog] = useOpening<ExamQuestionOption>()
  const addButton = useFocusAfterClosing(Boolean(editing))

  return (
    <section className="space-y-4">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <h2 className="text-lg font-semibold">Lựa chọn câu hỏi</h2>
        {!editing && (
          <Button ref={addButton} onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm lựa chọn
          </Button>
        )}
      </div>
      {editing ? (
        <div className="rounded-xl border border-line p-4">
          <h3 className="mb-3 font-semibold">
            {editing.record ? 'Sửa lựa chọn' : 'Thêm lựa chọn mới'}
          </h3>
          <EditPlace opening={editing} list={optionList} title="Lưu lựa chọn">
            {({ record, close, onSaved }) => (
              <ExamQuestionOptionForm
                option={record}
                onCancel={close}
                onSubmit={(body) =>
                  record
                    ? updateAdminExamQuestionOption(questionId, record.id, body)
                    : createAdminExamQuestionOption(questionId, body)
                }
                onSaved={onSaved}
              />
            )}
          </EditPlace>
        </div>
      ) : (
        <ExamQuestionOptionTable options={options} onEdit={edit} onDelete={openDeleteDialog} />
      )}
      <DeleteDialog
        opening={deleting}
        list={optionList}
        title="Xóa lựa chọn"
        message={() => 'Bạn có chắc chắn muốn xóa lựa chọn này? Hành động này không thể hoàn tác.'}
        remove={({ id }) => deleteAdminExamQuestionOption(questionId, id)}
        errorText="Xóa lựa chọn thất bại. Vui lòng thử lại."
      />
    </section>
  )
}
