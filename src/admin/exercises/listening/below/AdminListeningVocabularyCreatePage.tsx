import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { AddingPage, exerciseLabels } from './frame'

const AdminListeningVocabularyCreatePage = () => (
  <AddingPage
    labels={exerciseLabels}
    title="Thêm từ vựng"
    getHeaderText={(title) => `Thêm từ vựng cho bài tập "${title}".`}
    loadingText="Đang tải bài tập..."
    loadErrorText="Không thể tải bài tập nghe"
  >
    {({ exerciseId, goBack }) => (
      <ListeningVocabularyForm
        exerciseId={exerciseId}
        exerciseWord={undefined}
        onSaved={goBack}
        onCancel={goBack}
      />
    )}
  </AddingPage>
)
export default AdminListeningVocabularyCreatePage
