import { useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { toEditableList } from '@/admin/kit/editableList'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { DetailLinks } from '@/admin/kit/details'
import { PageTitle } from '@/admin/kit/parts'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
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

async function loadExercise(id: string) {
  const [exercise, segments] = await Promise.all([
    fetchAdminWriting(id),
    fetchAdminWritingSegments(id),
  ])
  return { exercise: exercise.data, segments: segments.data }
}

function ExerciseDetailPage({ id }: { id: string }) {
  const loadedExercise = useLoadedOrLeave(id, loadExercise, adminAddresses.writingExercises, () =>
    toast.error('Failed to load writing data'),
  )
  if (!loadedExercise.data) return <Loading label="Đang tải..." />
  const { exercise, segments } = loadedExercise.data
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
          segmentList={toEditableList(loadedExercise, 'segments')}
        />
      </TabBar>
    </>
  )
}
