import { EditingPage, exerciseLabels } from './frame'
import { ListeningSubtitleForm } from './ListeningSubtitleForm'

const AdminListeningSubtitleEditPage = () => (
  <EditingPage
    labels={exerciseLabels}
    title="Chỉnh sửa phụ đề"
    text={(title) => `Chỉnh sửa phụ đề cho bài tập "${title}".`}
    loadingText="Đang tải phụ đề..."
    idParam="subtitleId"
    getRecords={({ subtitles }) => subtitles}
    notFoundText="Không tìm thấy phụ đề"
  >
    {(line, frame) => <ListeningSubtitleForm key={line.id} line={line} {...frame} />}
  </EditingPage>
)
export default AdminListeningSubtitleEditPage
