import { FlashcardSetFormPage } from './SetFormPage'

const AdminFlashcardSetCreatePage = () => (
  <FlashcardSetFormPage
    title="Tạo Thẻ Ghi Nhớ Mới"
    text="Điền thông tin bên dưới để tạo thẻ ghi nhớ mới."
  />
)
export default AdminFlashcardSetCreatePage
