import { useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { PageTitle } from '@/admin/kit/parts'
import { ListeningExerciseForm } from '@/admin/records/listening/ListeningExerciseForm'
import { useNavigateIfOpen } from '@/ui/navigation'

export default function AdminListeningExerciseEditPage() {
  const { id } = useParams()
  const navigate = useNavigateIfOpen()
  const goToList = () => navigate(adminAddresses.listeningExercises)
  return (
    <>
      <PageTitle title="Chỉnh Sửa Bài Nghe" text="Cập nhật thông tin chi tiết của bài nghe." />
      <ListeningExerciseForm
        id={id}
        onSuccess={goToList}
        errorText="Đã xảy ra lỗi khi chỉnh sửa bài nghe. Vui lòng thử lại sau!"
        onCancel={goToList}
      />
    </>
  )
}
