import type { ListeningSampleAnswer } from '@/admin/records/listening/types'
import { TextArea } from '@/ui/fields'
import {
  createAdminListeningSampleAnswer,
  deleteAdminListeningSampleAnswer,
  fetchAdminListeningSampleAnswers,
  updateAdminListeningSampleAnswer,
} from '../service'
import { AnswersPage } from './AnswersPage'
import { exerciseLabels } from './frame'

const AdminListeningSampleAnswersPage = () => (
  <AnswersPage
    labels={exerciseLabels}
    title="Quản lý câu trả lời mẫu"
    breadcrumbLabel="Câu trả lời mẫu"
    text="Quản lý câu trả lời mẫu cho câu hỏi:"
    loadingText="Đang tải câu trả lời mẫu..."
    list={{
      title: 'Câu trả lời mẫu',
      empty: 'No sample answers added yet.',
      edit: 'Edit',
      remove: 'Delete',
    }}
    form={{
      title: { create: 'Add Sample Answer', edit: 'Edit Sample Answer' },
      save: { create: 'Add Answer', edit: 'Update Answer' },
      cancel: 'Cancel',
      back: 'Back to Exercise',
    }}
    toasts={{
      created: 'Tạo câu trả lời mẫu thành công',
      updated: 'Cập nhật câu trả lời mẫu thành công',
      notSaved: 'Không thể lưu câu trả lời mẫu',
      deleted: 'Đã xóa câu trả lời mẫu thành công',
      notDeleted: 'Không thể xóa câu trả lời mẫu',
    }}
    deleteDialog={{
      title: 'Delete Sample Answer',
      message: () =>
        'Are you sure you want to delete this sample answer? This action cannot be undone.',
    }}
    load={fetchAdminListeningSampleAnswers}
    createBody={(listening_question_id, values) => ({ ...values, listening_question_id })}
    create={createAdminListeningSampleAnswer}
    update={updateAdminListeningSampleAnswer}
    remove={deleteAdminListeningSampleAnswer}
    getInitialValues={(answer?: ListeningSampleAnswer) => ({
      answer_text: answer?.answer_text ?? '',
      explanation: answer?.explanation ?? '',
    })}
    validate={({ answer_text }) => ({
      answer_text: !answer_text && 'Nội dung câu trả lời là bắt buộc',
    })}
    renderFields={(form) => (
      <>
        <TextArea label="Answer Text" hasRequiredMark {...form.field('answer_text')} />
        <TextArea
          label="Explanation"
          placeholder="Provide an explanation for this answer (optional)"
          {...form.field('explanation')}
        />
      </>
    )}
  >
    {({ answer_text, explanation }) => (
      <>
        <p className="font-medium">{answer_text}</p>
        {explanation && <p className="text-slate-600">Explanation: {explanation}</p>}
      </>
    )}
  </AnswersPage>
)
export default AdminListeningSampleAnswersPage
