import { useState } from 'react'
import { useNavigate } from 'react-router'
import { adminAddresses } from '@/admin/addresses'
import { FormFrame } from '@/admin/kit/useRecordForm'
import { ExamForm } from '@/admin/records/exam/ExamForm'
import { failureText } from '@/api/request'
import { useNavigateAfterSave, useGoBack } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import { BackButton, Banner } from '../frame'

/** Without an id it creates an exam. */
export function ExamFormPage({ id }: { id?: string }) {
  const [error, setError] = useState('')
  const navigate = useNavigate()
  const leadOn = useNavigateAfterSave()
  const stepBack = useGoBack(adminAddresses.exams)
  return (
    <>
      <BackButton label="Back to Exams" onClick={stepBack} />
      <Banner text={error} />
      <FormFrame value={{ listAt: adminAddresses.exams }}>
        <ExamForm
          id={id}
          onSuccess={() => {
            // The list may fail to load, and who doesn't see the exam there would make it again.
            if (!id) toast.success('Bài kiểm tra đã được tạo thành công!')
            leadOn(adminAddresses.exams)
          }}
          onCancel={() => navigate(adminAddresses.exams)}
          onError={(failure, reason) => setError(reason ?? failureText(failure) ?? String(failure))}
        />
      </FormFrame>
    </>
  )
}
