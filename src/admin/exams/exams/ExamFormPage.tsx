import { useState } from 'react'
import { useNavigate } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { FormContext } from '@/admin/kit/useRecordForm'
import { ExamForm } from '@/admin/records/exam/ExamForm'
import { failureText } from '@/api/request'
import { useNavigateIfOpen, useGoBack } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { BackButton, ErrorBanner } from '../frame'

/** The page that edits an exam, or creates one if there is no `id`. */
export function ExamFormPage({ id }: { id?: string }) {
  const [error, setError] = useState('')
  const navigate = useNavigate()
  const navigateAfterSave = useNavigateIfOpen()
  const goBack = useGoBack(adminAddresses.exams)
  return (
    <>
      <BackButton label="Back to Exams" onClick={goBack} />
      <ErrorBanner text={error} />
      <FormContext value={{ title: 'Lưu bài kiểm tra', listAddress: adminAddresses.exams }}>
        <ExamForm
          id={id}
          onLoaded={() => setError('')}
          onSuccess={() => {
            // If the list fails to load, only this toast shows that the exam was created.
            if (!id) toast.success('Bài kiểm tra đã được tạo thành công!')
            navigateAfterSave(adminAddresses.exams)
          }}
          onCancel={() => navigate(adminAddresses.exams)}
          onError={(failure, serverMessage) =>
            setError(serverMessage ?? failureText(failure) ?? String(failure))
          }
        />
      </FormContext>
    </>
  )
}
