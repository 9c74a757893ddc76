import { useEffect } from 'react'
import { useNavigate, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { editableRows } from '@/admin/kit/actions'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { DetailLinks } from '@/admin/kit/details'
import { PageTitle } from '@/admin/kit/parts'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { TabBar } from '@/ui/TabBar'
import { toast } from '@/ui/toast'
import { ExerciseDetails } from '../ExerciseDetails'
import { Segments } from './Segments'
import { fetchAdminWriting, fetchAdminWritingSegments } from './service'

export default function AdminWritingExerciseDetailPage() {
  const id = useParams().id!
  return <ExerciseDetailPage key={id} id={id} />
}

function ExerciseDetailPage({ id }: { id: string }) {
  const navigate = useNavigate()
  const exercise = useLoaded(id, fetchAdminWriting)
  const segments = useLoaded(id, fetchAdminWritingSegments)

  const failure = exercise.failure ?? segments.failure
  const hasLoaded = exercise.data !== undefined && segments.data !== undefined
  useEffect(() => {
    if (!failure) return
    toast.error('Failed to load writing data')
    // Replace the history entry, so that the browser's back button doesn't return to the failing page.
    if (!hasLoaded) navigate(adminAddresses.writingExercises, { replace: true })
    // oxlint-disable-next-line react/exhaustive-deps -- show one toast for each failure
  }, [failure])

  if (!exercise.data || !segments.data) return <Loading label="Đang tải..." />
  const { title } = exercise.data.data
  const { data: rows } = segments.data
  return (
    <>
      <Breadcrumb
        items={[
          { label: 'Trang Chủ', link: adminAddresses.home },
          { label: 'Bài Viết', link: adminAddresses.writingExercises },
          { label: title || 'Chi Tiết Bài Viết', link: adminAddressOf('writingExercise', { id }) },
        ]}
      />
      <PageTitle title={title}>
        <DetailLinks
          editAt={adminAddressOf('writingExerciseEdit', { id })}
          backTo={adminAddresses.writingExercises}
        />
      </PageTitle>
      <ExerciseDetails exercise={exercise.data.data} />
      <TabBar
        tabs={[{ value: 'segments', label: `Danh sách câu (${rows.length})` }]}
        value="segments"
        onChange={() => {}}
      >
        <Segments exerciseId={id} segments={rows} list={editableRows(segments)} />
      </TabBar>
    </>
  )
}
