import { AddingPage, questionLabels } from './frame'
import { ListeningQuestionForm } from './ListeningQuestionForm'

const AdminListeningQuestionCreatePage = () => (
  <AddingPage
    labels={questionLabels}
    title="Thêm Câu Hỏi"
    text={(title) => `Thêm câu hỏi mới cho bài nghe "${title}".`}
    loadingText="Đang tải bài nghe..."
    loadErrorText="Failed to load listening exercise"
  >
    {(frame) => <ListeningQuestionForm {...frame} />}
  </AddingPage>
)
export default AdminListeningQuestionCreatePage
