import { ListeningVocabularyForm } from '../ListeningVocabularyForm'
import { EditingPage, exerciseWords } from './frame'

const AdminListeningVocabularyEditPage = () => (
  <EditingPage
    words={exerciseWords}
    title="Chỉnh sửa từ vựng"
    text={(title) => `Chỉnh sửa từ vựng cho bài tập "${title}".`}
    loading="Đang tải từ vựng..."
    param="vocabularyId"
    list={({ vocabularies }) => vocabularies}
    notFound="Không tìm thấy từ vựng"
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
