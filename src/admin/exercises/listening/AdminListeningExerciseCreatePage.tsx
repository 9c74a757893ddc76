import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { PageTitle } from '@/admin/kit/parts'
import { FormContext } from '@/admin/kit/formContext'
import { ListeningExerciseForm } from '@/admin/records/listening/ListeningExerciseForm'
import { useNavigateIfOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'

export default function AdminListeningExerciseCreatePage() {
  const navigate = useNavigateIfOpen()
  return (
    <>
      <PageTitle title="Tạo Bài Nghe Mới" text="Tạo một bài nghe mới với âm thanh và phụ đề." />
      <FormContext value={{ listAddress: adminAddresses.listeningExercises }}>
        <ListeningExerciseForm
          onSuccess={({ id }) => {
            toast.success('Bài nghe đã được tạo thành công!')
            navigate(adminAddressOf('listeningExercise', { id }))
          }}
          errorText="Đã xảy ra lỗi khi tạo bài nghe. Vui lòng thử lại sau!"
          onCancel={() => navigate(adminAddresses.listeningExercises)}
        />
      </FormContext>
    </>
  )
}
