import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { EditingPage, exerciseLabels } from './frame'

const AdminListeningVocabularyEditPage = () => (
  <EditingPage
    labels={exerciseLabels}
    title="Chỉnh sửa từ vựng"
    text={(title) => `Chỉnh sửa từ vựng cho bài tập "${title}".`}
    loadingText="Đang tải từ vựng..."
    idParam="vocabularyId"
    getRecords={({ vocabularies }) => vocabularies}
    notFoundText="Không tìm thấy từ vựng"
  >
    {(link, { exerciseId, back }) => (
      <ListeningVocabularyForm
        key={link.id}
        exerciseId={exerciseId}
        link={link}
        onSaved={back}
        onCancel={back}
      />
    )}
  </EditingPage>
)
export default AdminListeningVocabularyEditPage
