import { Check } from 'lucide-react'
import { parseOrder, formatOrder } from '@/admin/exercises/forms'
import type { ListeningQuestionOption } from '@/admin/records/listening/types'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import {
  createAdminListeningOption,
  deleteAdminListeningOption,
  fetchAdminListeningOptions,
  updateAdminListeningOption,
} from '../service'
import { AnswersPage } from './AnswersPage'
import { questionLabels } from './frame'

const getInitialValues = (option?: ListeningQuestionOption) => ({
  content: option?.content ?? '',
  order: formatOrder(option?.order),
  is_correct: option?.is_correct ?? false,
})

const createBody = (
  listening_question_id: number,
  { order, ...values }: ReturnType<typeof getInitialValues>,
) => ({ ...values, order: parseOrder(order), listening_question_id })

const AdminListeningQuestionOptionsPage = () => (
  <AnswersPage
    labels={questionLabels}
    title="Quản Lý Lựa Chọn"
    breadcrumbLabel="Lựa Chọn Câu Hỏi"
    text="Quản lý câu trả lời cho câu hỏi:"
    loadingText="Đang tải câu trả lời..."
    list={{
      title: 'Câu trả lời',
      empty: 'Chưa có câu trả lời nào được thêm.',
      edit: 'Sửa',
      remove: 'Xóa',
    }}
    form={{
      title: { create: 'Thêm câu trả lời', edit: 'Sửa câu trả lời' },
      save: { create: 'Thêm', edit: 'Sửa' },
      cancel: 'Hủy',
      back: 'Trở về bài nghe',
    }}
    toasts={{
      created: 'Đã tạo lựa chọn thành công',
      updated: 'Đã cập nhật lựa chọn thành công',
      notSaved: 'Không thể lưu lựa chọn',
      deleted: 'Đã xóa lựa chọn thành công',
      notDeleted: 'Không thể xóa lựa chọn',
    }}
    deleteDialog={{
      title: 'Delete Option',
      message: ({ content }) =>
        `Are you sure you want to delete the option "${content}"? This action cannot be undone.`,
    }}
    load={fetchAdminListeningOptions}
    createBody={createBody}
    create={createAdminListeningOption}
    update={updateAdminListeningOption}
    remove={deleteAdminListeningOption}
    getInitialValues={getInitialValues}
    validate={({ content }) => ({ content: !content && 'Nội dung lựa chọn là bắt buộc' })}
    renderFields={(form) => (
      <>
        <TextArea label="Nội dung" hasRequiredMark {...form.field('content')} />
        <TextField label="Số thứ tự" type="number" min={0} {...form.field('order')} />
        <CheckboxField label="Câu trả lời đúng" {...form.checkbox('is_correct')} />
      </>
    )}
  >
    {({ content, is_correct, order }) => (
      <div className="flex gap-3">
        <span
          className={`grid size-5 shrink-0 place-items-center rounded-full text-white ${
            is_correct ? 'bg-green-700' : 'bg-slate-300'
          }`}
        >
          {is_correct && <Check aria-label="Đúng" className="size-3.5" />}
        </span>
        <div className="min-w-0">
          {content}
          <p className="text-sm text-slate-600">Thứ tự: {order || 'Chưa xác định'}</p>
        </div>
      </div>
    )}
  </AnswersPage>
)
export default AdminListeningQuestionOptionsPage
