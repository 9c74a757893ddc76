import { EditingPage, questionLabels } from './frame'
import { ListeningQuestionForm } from './ListeningQuestionForm'

const AdminListeningQuestionEditPage = () => (
  <EditingPage
    labels={questionLabels}
    title="Sửa Câu Hỏi"
    getHeaderText={(title) => `Chỉnh sửa câu hỏi cho bài nghe "${title}".`}
    loadingText="Đang tải câu hỏi..."
    partIdParam="questionId"
    getParts={({ questions }) => questions}
    notFoundText="Không tìm thấy câu hỏi"
  >
    {(question, formProps) => (
      <ListeningQuestionForm key={question.id} question={question} {...formProps} />
    )}
  </EditingPage>
)
export default AdminListeningQuestionEditPage
