import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { EditingPage, exerciseLabels } from './frame'

const AdminListeningVocabularyEditPage = () => (
  <EditingPage
    labels={exerciseLabels}
    title="Chỉnh sửa từ vựng"
    getText={(title) => `Chỉnh sửa từ vựng cho bài tập "${title}".`}
    loadingText="Đang tải từ vựng..."
    idParam="vocabularyId"
    getRecords={({ vocabularies }) => vocabularies}
    notFoundText="Không tìm thấy từ vựng"
  >
    {(exerciseWord, { exerciseId, back }) => (
      <ListeningVocabularyForm
        key={exerciseWord.id}
        exerciseId={exerciseId}
        exerciseWord={exerciseWord}
        onSaved={back}
        onCancel={back}
      />
    )}
  </EditingPage>
)
export default AdminListeningVocabularyEditPage
