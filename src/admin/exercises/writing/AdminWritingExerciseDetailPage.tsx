import { useEffect } from 'react'
import { useNavigate, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { toEditableList } from '@/admin/kit/editableList'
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

/** Loads the exercise and its segments. If the first load fails, the list of exercises opens instead. */
function useExerciseWithSegments(id: string) {
  const navigate = useNavigate()
  const loadedExercise = useLoaded(id, fetchAdminWriting)
  const loadedSegments = useLoaded(id, fetchAdminWritingSegments)

  const failure = loadedExercise.failure ?? loadedSegments.failure
  const hasLoaded = loadedExercise.data !== undefined && loadedSegments.data !== undefined
  useEffect(() => {
    if (!failure) return
    toast.error('Failed to load writing data')
    // Replace the history entry, so that the browser's back button doesn't return to the failing page.
    if (!hasLoaded) navigate(adminAddresses.writingExercises, { replace: true })
    // oxlint-disable-next-line react/exhaustive-deps -- show one toast for each failure
  }, [failure])
  return { loadedExercise, loadedSegments }
}

function ExerciseDetailPage({ id }: { id: string }) {
  const { loadedExercise, loadedSegments } = useExerciseWithSegments(id)
  if (!loadedExercise.data || !loadedSegments.data) return <Loading label="Đang tải..." />
  const { data: exercise } = loadedExercise.data
  const { data: segments } = loadedSegments.data
  const onlyTab = { value: 'segments', label: `Danh sách câu (${segments.length})` }
  return (
    <>
      <Breadcrumb
        items={[
          { label: 'Trang Chủ', link: adminAddresses.home },
          { label: 'Bài Viết', link: adminAddresses.writingExercises },
          {
            label: exercise.title || 'Chi Tiết Bài Viết',
            link: adminAddressOf('writingExercise', { id }),
          },
        ]}
      />
      <PageTitle title={exercise.title}>
        <DetailLinks
          editAt={adminAddressOf('writingExerciseEdit', { id })}
          backTo={adminAddresses.writingExercises}
        />
      </PageTitle>
      <ExerciseDetails exercise={exercise} />
      <TabBar tabs={[onlyTab]} value={onlyTab.value} onChange={() => {}}>
        <Segments
          exerciseId={id}
          segments={segments}
          segmentList={toEditableList(loadedSegments, 'data')}
        />
      </TabBar>
    </>
  )
}
