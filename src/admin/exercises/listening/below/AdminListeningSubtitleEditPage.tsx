import { EditingPage, exerciseLabels } from './frame'
import { ListeningSubtitleForm } from './ListeningSubtitleForm'

const AdminListeningSubtitleEditPage = () => (
  <EditingPage
    labels={exerciseLabels}
    title="Chỉnh sửa phụ đề"
    getHeaderText={(title) => `Chỉnh sửa phụ đề cho bài tập "${title}".`}
    loadingText="Đang tải phụ đề..."
    partIdParam="subtitleId"
    getParts={({ subtitles }) => subtitles}
    notFoundText="Không tìm thấy phụ đề"
  >
    {(subtitle, formProps) => (
      <ListeningSubtitleForm key={subtitle.id} subtitle={subtitle} {...formProps} />
    )}
  </EditingPage>
)
export default AdminListeningSubtitleEditPage
