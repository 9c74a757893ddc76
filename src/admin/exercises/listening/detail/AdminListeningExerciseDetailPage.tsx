import { useState } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { toEditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { DetailLinks } from '@/admin/kit/details'
import { ConfirmDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { useLoadedOrLeave } from '@/admin/kit/useLoadedOrLeave'
import { FormContext } from '@/admin/kit/formContext'
import { fetchAdminListeningExercise } from '@/admin/records/listening/service'
import { ignoreNotFound } from '@/api/request'
import { TextArea } from '@/ui/fields'
import { Loading } from '@/ui/states'
import { TabBar } from '@/ui/TabBar'
import { toast } from '@/ui/toast'
import {
  deleteAdminListeningQuestion,
  deleteAdminListeningSubtitle,
  deleteAdminListeningVocabulary,
  fetchAdminListeningQuestions,
  fetchAdminListeningSubtitles,
  fetchAdminListeningVocabularies,
} from '../service'
import { ExerciseDetails } from '@/admin/exercises/ExerciseDetails'
import { AudioPreviewPanel } from './AudioPreviewPanel'
import { QuestionsTab } from './QuestionsTab'
import { SubtitlesTab } from './SubtitlesTab'
import { VocabulariesTab } from './VocabulariesTab'

async function loadExercise(id: string) {
  const [exercise, subtitles, questions, vocabularies] = await Promise.all([
    fetchAdminListeningExercise(id),
    fetchAdminListeningSubtitles(id),
    fetchAdminListeningQuestions(id),
    fetchAdminListeningVocabularies(id),
  ])
  return {
    exercise: exercise.data,
    subtitles: subtitles.data,
    questions: questions.data,
    vocabularies: vocabularies.data,
  }
}

/** For each kind of record: the name of its list, which is also the name of its tab, and the delete request. */
const tabRecords = {
  subtitle: { list: 'subtitles', remove: deleteAdminListeningSubtitle },
  question: { list: 'questions', remove: deleteAdminListeningQuestion },
  vocabulary: { list: 'vocabularies', remove: deleteAdminListeningVocabulary },
} as const

interface Deletion {
  type: keyof typeof tabRecords
  id: number
  name: string
}

const tabs = Object.values(tabRecords).map(({ list }) => list)

export default function AdminListeningExerciseDetailPage() {
  const { id } = useParams()
  return <DetailPage key={id} id={id!} />
}

function DetailPage({ id }: { id: string }) {
  const loadedExercise = useLoadedOrLeave(id, loadExercise, adminAddresses.listeningExercises, () =>
    toast.error('Failed to load listening exercise data'),
  )
  const navigate = useNavigate()
  // The open tab is stored in the history entry, so that the exercise's subpages can return to it.
  const { state } = useLocation()
  const tab = tabs.find((name) => name === state?.tab) ?? 'subtitles'
  const [deleting, openDeleteDialog] = useOpening<Deletion>()
  const [isSaving, setSaving] = useState(false)

  if (!loadedExercise.data) return <Loading label="Đang tải dữ liệu..." />
  const { exercise, subtitles, questions, vocabularies } = loadedExercise.data
  return (
    <>
      <Breadcrumb
        items={[
          { label: 'Trang Chủ', link: adminAddresses.home },
          { label: 'Bài Nghe', link: adminAddresses.listeningExercises },
          {
            label: exercise.title || 'Chi Tiết Bài Nghe',
            link: adminAddressOf('listeningExercise', { id }),
          },
        ]}
      />
      <PageTitle title={exercise.title}>
        <DetailLinks
          editAt={adminAddressOf('listeningExerciseEdit', { id })}
          backTo={adminAddresses.listeningExercises}
        />
      </PageTitle>
      <ExerciseDetails exercise={exercise}>
        <div className="mt-4 grid gap-4 md:grid-cols-2">
          <WholeText label="Văn bản tiếng Anh" text={exercise.subtitle} />
          <WholeText label="Văn bản tiếng Việt" text={exercise.subtitle_vn} />
        </div>
      </ExerciseDetails>
      <AudioPreviewPanel path={exercise.audio_path} />

      <FormContext value={{ setSaving }}>
        <TabBar
          isHeld={isSaving}
          tabs={[
            { value: 'subtitles', label: `Phụ Đề (${subtitles.length})` },
            { value: 'vocabularies', label: `Từ vựng (${vocabularies.length})` },
            { value: 'questions', label: `Câu Hỏi (${questions.length})` },
          ]}
          value={tab}
          onChange={(chosen) => navigate('.', { replace: true, state: { tab: chosen } })}
        >
          {tab === 'subtitles' && (
            <SubtitlesTab
              exercise={exercise}
              subtitles={subtitles}
              subtitleList={toEditableList(loadedExercise, 'subtitles')}
              onDelete={(subtitle) =>
                openDeleteDialog({
                  type: 'subtitle',
                  id: subtitle.id,
                  name: `Subtitle #${subtitle.order ?? ''}`,
                })
              }
            />
          )}
          {tab === 'vocabularies' && (
            <VocabulariesTab
              exerciseId={exercise.id}
              exerciseWords={vocabularies}
              wordList={toEditableList(loadedExercise, 'vocabularies')}
              onDelete={(exerciseWord) =>
                openDeleteDialog({
                  type: 'vocabulary',
                  id: exerciseWord.id,
                  name: exerciseWord.vocabulary?.word ?? 'Vocabulary',
                })
              }
            />
          )}
          {tab === 'questions' && (
            <QuestionsTab
              exerciseId={exercise.id}
              questions={questions}
              onDelete={(question) =>
                openDeleteDialog({
                  type: 'question',
                  id: question.id,
                  name: question.question_text ?? '',
                })
              }
            />
          )}
        </TabBar>
      </FormContext>

      <ConfirmDialog
        opening={deleting}
        reloadAfterFailure={loadedExercise.refreshSilently}
        title={`Delete ${deleting?.record.type}`}
        message={({ name }) =>
          `Are you sure you want to delete "${name}"? This action cannot be undone.`
        }
        action={({ type, id }) => tabRecords[type].remove(id).catch(ignoreNotFound(undefined))}
        errorText="Failed to delete item"
        onDone={(target) => {
          const { list } = tabRecords[target.type]
          const capitalizedType = target.type.replace(/^./, (letter) => letter.toUpperCase())
          toast.success(`${capitalizedType} deleted successfully`)
          loadedExercise.setData(
            (old) => old && { ...old, [list]: old[list].filter((row) => row.id !== target.id) },
          )
        }}
        closesAnyway
      />
    </>
  )
}

const WholeText = ({ label, text }: { label: string; text?: string | null }) => (
  <TextArea label={label} rows={4} readOnly value={text ?? ''} onChange={() => {}} />
)
