import { useNavigate } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { FormContext } from '@/admin/kit/formContext'
import { ExamForm } from '@/admin/records/exam/ExamForm'
import { useNavigateIfOpen } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { BackButton } from '../frame'

/** The page that edits an exam, or creates one if there is no `id`. */
export function ExamFormPage({ id }: { id?: string }) {
  const navigate = useNavigate()
  const navigateIfOpen = useNavigateIfOpen()
  return (
    <>
      <BackButton to={adminAddresses.exams} label="Back to Exams" />
      <FormContext value={{ title: 'Lưu bài kiểm tra', listAddress: adminAddresses.exams }}>
        <ExamForm
          id={id}
          onSuccess={() => {
            // If the list fails to load, only this toast shows that the exam was created.
            if (!id) toast.success('Bài kiểm tra đã được tạo thành công!')
            navigateIfOpen(adminAddresses.exams)
          }}
          onCancel={() => navigate(adminAddresses.exams)}
        />
      </FormContext>
    </>
  )
}
