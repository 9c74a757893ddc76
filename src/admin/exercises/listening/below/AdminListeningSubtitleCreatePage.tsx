import { AddingPage, exerciseWords } from './frame'
import { ListeningSubtitleForm } from './ListeningSubtitleForm'

const AdminListeningSubtitleCreatePage = () => (
  <AddingPage
    words={exerciseWords}
    title="Thêm phụ đề"
    text={(title) => `Thêm phụ đề mới cho bài tập "${title}".`}
    loading="Đang tải bài tập..."
    notLoaded="Không thể tải bài tập nghe"
  >
    {(frame) => <ListeningSubtitleForm {...frame} />}
  </AddingPage>
)
export default AdminListeningSubtitleCreatePage
