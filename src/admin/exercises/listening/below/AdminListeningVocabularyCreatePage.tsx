import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { AddingPage, exerciseWords } from './frame'

const AdminListeningVocabularyCreatePage = () => (
  <AddingPage
    words={exerciseWords}
    title="Thêm từ vựng"
    text={(title) => `Thêm từ vựng cho bài tập "${title}".`}
    loading="Đang tải bài tập..."
    notLoaded="Không thể tải bài tập nghe"
  >
    {({ exerciseId, back }) => (
      <ListeningVocabularyForm exerciseId={exerciseId} onSaved={back} onCancel={back} />
    )}
  </AddingPage>
)
export default AdminListeningVocabularyCreatePage
