import { AddingPage, questionLabels } from './frame'
import { ListeningQuestionForm } from './ListeningQuestionForm'

const AdminListeningQuestionCreatePage = () => (
  <AddingPage
    labels={questionLabels}
    title="Thêm Câu Hỏi"
    getHeaderText={(title) => `Thêm câu hỏi mới cho bài nghe "${title}".`}
    loadingText="Đang tải bài nghe..."
    loadErrorText="Failed to load listening exercise"
  >
    {(formProps) => <ListeningQuestionForm question={undefined} {...formProps} />}
  </AddingPage>
)
export default AdminListeningQuestionCreatePage
