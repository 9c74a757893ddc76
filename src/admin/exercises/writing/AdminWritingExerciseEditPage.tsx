import { useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { PageTitle } from '@/admin/kit/parts'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { useNavigateIfOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { fetchAdminWriting } from './service'
import { WritingExerciseForm } from './WritingExerciseForm'

/** The error text after a failed load or a failed save. */
const errorText = 'Đã xảy ra lỗi khi chỉnh sửa bài nghe. Vui lòng thử lại sau!'

export default function AdminWritingExerciseEditPage() {
  const id = useParams().id!
  const navigate = useNavigateIfOpen()
  const goToList = () => navigate(adminAddresses.writingExercises)
  return (
    <>
      {/* The text speaks of a listening exercise on purpose. */}
      <PageTitle title="Chỉnh Sửa Bài Nghe" text="Cập nhật thông tin chi tiết của bài nghe." />
      <StoredRecord
        id={id}
        load={fetchAdminWriting}
        onFailure={() => toast.error(errorText)}
        errorText={errorText}
      >
        {(exercise) => (
          <WritingExerciseForm
            exercise={exercise}
            onSuccess={goToList}
            errorText={errorText}
            onCancel={goToList}
          />
        )}
      </StoredRecord>
    </>
  )
}
