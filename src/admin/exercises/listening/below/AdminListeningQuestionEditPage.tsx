import { EditingPage, questionLabels } from './frame'
import { ListeningQuestionForm } from './ListeningQuestionForm'

const AdminListeningQuestionEditPage = () => (
  <EditingPage
    labels={questionLabels}
    title="Sửa Câu Hỏi"
    text={(title) => `Chỉnh sửa câu hỏi cho bài nghe "${title}".`}
    loading="Đang tải câu hỏi..."
    param="questionId"
    list={({ questions }) => questions}
    notFound="Không tìm thấy câu hỏi"
  >
    {(question, frame) => (
      <ListeningQuestionForm key={question.id} question={question} {...frame} />
    )}
  </EditingPage>
)
export default AdminListeningQuestionEditPage
