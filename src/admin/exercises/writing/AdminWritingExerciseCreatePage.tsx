import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { PageTitle } from '@/admin/kit/parts'
import { FormContext } from '@/admin/kit/formContext'
import { useNavigateIfOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { WritingExerciseForm } from './WritingExerciseForm'

export default function AdminWritingExerciseCreatePage() {
  const navigate = useNavigateIfOpen()
  return (
    <>
      <PageTitle title="Tạo Bài Viết Mới" text="Tạo một bài viết mới với âm thanh và câu." />
      <FormContext value={{ listAddress: adminAddresses.writingExercises }}>
        <WritingExerciseForm
          exercise={undefined}
          onSuccess={({ id }) => {
            toast.success('Bài viết đã được tạo thành công!')
            navigate(adminAddressOf('writingExercise', { id }))
          }}
          errorText="Đã xảy ra lỗi khi chỉnh sửa bài viết. Vui lòng thử lại sau!"
          onCancel={() => navigate(adminAddresses.writingExercises)}
        />
      </FormContext>
    </>
  )
}
