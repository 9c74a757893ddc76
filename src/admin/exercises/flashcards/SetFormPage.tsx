import { adminAddresses } from '@/admin/addresses'
import { PageTitle } from '@/admin/kit/parts'
import { FormContext } from '@/admin/kit/formContext'
import { FlashcardSetForm } from '@/admin/records/flashcard/FlashcardSetForm'
import { useNavigateIfOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'

interface FlashcardSetFormPageProps {
  title: string
  text: string
  id?: string
}

export function FlashcardSetFormPage({ id, ...texts }: FlashcardSetFormPageProps) {
  const navigate = useNavigateIfOpen()
  const goToList = () => navigate(adminAddresses.flashcardSets)
  return (
    <>
      <PageTitle {...texts} />
      <FormContext value={{ listAddress: adminAddresses.flashcardSets }}>
        <FlashcardSetForm
          id={id}
          onSuccess={() => {
            if (!id) toast.success('Bộ thẻ ghi nhớ đã được tạo thành công')
            return goToList()
          }}
          onCancel={goToList}
          errorText="Có lỗi xảy ra khi cập nhật bộ thẻ ghi nhớ. Vui lòng thử lại sau!"
        />
      </FormContext>
    </>
  )
}
