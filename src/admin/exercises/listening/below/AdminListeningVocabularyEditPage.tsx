import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { EditingPage, exerciseLabels } from './frame'

const AdminListeningVocabularyEditPage = () => (
  <EditingPage
    labels={exerciseLabels}
    title="Chỉnh sửa từ vựng"
    getHeaderText={(title) => `Chỉnh sửa từ vựng cho bài tập "${title}".`}
    loadingText="Đang tải từ vựng..."
    partIdParam="vocabularyId"
    getParts={({ vocabularies }) => vocabularies}
    notFoundText="Không tìm thấy từ vựng"
  >
    {(exerciseWord, { exerciseId, goBack }) => (
      <ListeningVocabularyForm
        key={exerciseWord.id}
        exerciseId={exerciseId}
        exerciseWord={exerciseWord}
        onSaved={goBack}
        onCancel={goBack}
      />
    )}
  </EditingPage>
)
export default AdminListeningVocabularyEditPage
