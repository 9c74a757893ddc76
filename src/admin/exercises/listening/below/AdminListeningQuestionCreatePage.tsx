import { AddingPage, questionWords } from './frame'
import { ListeningQuestionForm } from './ListeningQuestionForm'

const AdminListeningQuestionCreatePage = () => (
  <AddingPage
    words={questionWords}
    title="Thêm Câu Hỏi"
    text={(title) => `Thêm câu hỏi mới cho bài nghe "${title}".`}
    loading="Đang tải bài nghe..."
    notLoaded="Failed to load listening exercise"
  >
    {(frame) => <ListeningQuestionForm {...frame} />}
  </AddingPage>
)
export default AdminListeningQuestionCreatePage
