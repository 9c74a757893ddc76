import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { AddingPage, exerciseLabels } from './frame'

const AdminListeningVocabularyCreatePage = () => (
  <AddingPage
    labels={exerciseLabels}
    title="Thêm từ vựng"
    getText={(title) => `Thêm từ vựng cho bài tập "${title}".`}
    loadingText="Đang tải bài tập..."
    loadErrorText="Không thể tải bài tập nghe"
  >
    {({ exerciseId, back }) => (
      <ListeningVocabularyForm exerciseId={exerciseId} onSaved={back} onCancel={back} />
    )}
  </AddingPage>
)
export default AdminListeningVocabularyCreatePage
