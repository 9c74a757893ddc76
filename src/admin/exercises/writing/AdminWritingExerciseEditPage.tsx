import { useNavigate, useParams } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { PageTitle } from '@/admin/kit/parts'
import { useLoaded } from '@/ui/newest'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { toast, toastFailure } from '@/ui/toast'
import { fetchAdminWriting } from './service'
import { WritingExerciseForm } from './WritingExerciseForm'

const failed = 'Đã xảy ra lỗi khi chỉnh sửa bài nghe. Vui lòng thử lại sau!'

export default function AdminWritingExerciseEditPage() {
  const navigate = useNavigate()
  const { data, loading } = useLoaded(useParams().id!, (id) =>
    fetchAdminWriting(id).catch(toastFailure(failed)),
  )
  const toList = () => navigate(adminAddresses.writingExercises)
  return (
    <>
      <PageTitle title="Chỉnh Sửa Bài Nghe" text="Cập nhật thông tin chi tiết của bài nghe." />
      {loading ? (
        <Loading />
      ) : data?.data ? (
        <WritingExerciseForm
          key={data.data.id}
          exercise={data.data}
          onSuccess={toList}
          onError={() => toast.error(failed)}
          onCancel={toList}
        />
      ) : (
        <Notice kind="error">{failed}</Notice>
      )}
    </>
  )
}
