import { AddingPage, exerciseLabels } from './frame'
import { ListeningSubtitleForm } from './ListeningSubtitleForm'

const AdminListeningSubtitleCreatePage = () => (
  <AddingPage
    labels={exerciseLabels}
    title="Thêm phụ đề"
    getHeaderText={(title) => `Thêm phụ đề mới cho bài tập "${title}".`}
    loadingText="Đang tải bài tập..."
    loadErrorText="Không thể tải bài tập nghe"
  >
    {(formProps) => <ListeningSubtitleForm subtitle={undefined} {...formProps} />}
  </AddingPage>
)
export default AdminListeningSubtitleCreatePage
