import { ClipboardX } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate, useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { useLeavingQuestion } from '@/learner/activity-kit/leaving'
import { type LessonAttempt, useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { LessonCompletionScreen } from '@/learner/activity-kit/LessonCompletionScreen'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { fetchTask } from '@/learner/activity-kit/service'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/newest'
import { EmptyState, Loading } from '@/ui/states'
import { fetchTaskProgresses } from './service'
import { TaskProgressView } from './TaskProgressView'
import type { Task, TaskProgress } from './types'

async function loadTask(id: string) {
  try {
    const [{ data: task }, { data: steps }] = await Promise.all([
      fetchTask<Task>(id),
      fetchTaskProgresses(id),
    ])
    prefetchAudio(
      steps.map(({ sentence }) => sentence?.audio),
      'task',
    )
    return { task, steps }
  } catch (error) {
    console.error('Error loading lesson data:', error)
    throw error
  }
}

function TaskPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { taskId = '' } = useParams()
  const { data, loading, failure } = useLoaded(taskId, loadTask)
  const attempt = useLessonAttempt({
    fallback: addresses.courses,
    log: 'Error updating progress:',
  })
  useLeavingQuestion(true, t('standardPages:task.unloadWarning'))
  const toCourses = () => void navigate(addresses.courses)

  if (failure) {
    return (
      <EmptyState title={t('standardPages:task.errorOccurred')}>
        <p>{t('standardPages:task.loadError')}</p>
        <Button onClick={toCourses}>{t('standardPages:task.backToCourseList')}</Button>
      </EmptyState>
    )
  }
  if (loading || !data) return <Loading label={t('standardPages:writing.loadingLesson')} />
  if (attempt.stage === 'finished') {
    return (
      <LessonCompletionScreen
        duration={attempt.duration}
        title={t('standardPages:task.congratulations')}
        message={t('standardPages:task.completionMessage')}
        imageSrc="/images/buffalo-01-11.png"
        nextButtonText={t('standardPages:task.continueLearning')}
        onGoHome={toCourses}
        onNext={attempt.goToNextLesson}
      />
    )
  }

  const { task, steps } = data
  return (
    <>
      <ActivityHeader
        title={task.translation?.name || task.name || t('standardPages:task.defaultLessonTitle')}
        backUrl={addresses.lessons}
        lessonId={task.lesson_id}
      />
      {steps.length > 0 ? (
        <Drill steps={steps} finish={attempt.finish} />
      ) : (
        <EmptyState
          icon={<ClipboardX aria-hidden className="size-12" />}
          title={t('standardPages:task.noExercises')}
        >
          <p>{t('standardPages:task.noExercisesFound')}</p>
          <Button onClick={toCourses}>{t('standardPages:task.backToCourseList')}</Button>
        </EmptyState>
      )}
    </>
  )
}
export default lessonPage(TaskPage)

/** The steps one after another. It makes way for the completion screen, so that it begins anew. */
function Drill({ steps, finish }: { steps: TaskProgress[]; finish: LessonAttempt['finish'] }) {
  const [place, setPlace] = useState(0)
  const [favorites, setFavorites] = useState<Record<number, boolean>>({})
  const step = steps[place]!
  const sentenceId = step.sentence?.id
  return (
    <TaskProgressView
      key={step.id ?? place}
      progress={step}
      taskProgress={steps}
      currentTaskIndex={place}
      setCurrentTaskIndex={setPlace}
      onComplete={() => (place === steps.length - 1 ? void finish() : setPlace(place + 1))}
      isFavorite={
        (sentenceId ? favorites[sentenceId] : undefined) ?? Boolean(step.sentence?.is_favorite)
      }
      setFavorite={(isFavorite) => {
        if (sentenceId) setFavorites((old) => ({ ...old, [sentenceId]: isFavorite }))
      }}
    />
  )
}
