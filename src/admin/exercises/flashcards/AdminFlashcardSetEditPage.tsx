import { useParams } from 'react-router'
import { FlashcardSetFormPage } from './SetFormPage'

const AdminFlashcardSetEditPage = () => (
  <FlashcardSetFormPage
    title="Chỉnh Sửa Thẻ Ghi Nhớ"
    text="Cập nhật thông tin cho thẻ ghi nhớ."
    id={useParams().id}
  />
)
export default AdminFlashcardSetEditPage
