import { useParams } from 'react-router'
import { SetFormPage } from './SetFormPage'

const AdminFlashcardSetEditPage = () => (
  <SetFormPage
    title="Chỉnh Sửa Thẻ Ghi Nhớ"
    text="Cập nhật thông tin cho thẻ ghi nhớ."
    id={useParams().id}
  />
)
export default AdminFlashcardSetEditPage
