import { CircleAlert, ClipboardX } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate, useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { useLeavingQuestion } from '@/learner/activity-kit/leaving'
import { useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { LearningHeader } from '@/learner/activity-kit/LearningHeader'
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
  const { data, failure, setData } = useLoaded(taskId, loadTask)
  useLeavingQuestion(true, t('standardPages:task.unloadWarning'))
  const toCourses = () => void navigate(addresses.courses)

  if (!data) {
    return (
      <>
        <LearningHeader
          title={t('standardPages:task.defaultLessonTitle')}
          backUrl={addresses.lessons}
        />
        {failure ? (
          <EmptyState
            icon={<CircleAlert aria-hidden className="size-12 text-red-700" />}
            title={t('standardPages:task.errorOccurred')}
          >
            <p>{t('standardPages:task.loadError')}</p>
            <Button onClick={toCourses}>{t('standardPages:task.backToCourseList')}</Button>
          </EmptyState>
        ) : (
          <Loading label={t('standardPages:writing.loadingLesson')} />
        )}
      </>
    )
  }

  const markFavorite = (sentenceId: number, is_favorite: boolean) =>
    setData((old) => old && { ...old, steps: withFavorite(old.steps, sentenceId, is_favorite) })
  return <TaskLesson {...data} toCourses={toCourses} markFavorite={markFavorite} />
}
export default lessonPage(TaskPage)

const withFavorite = (steps: TaskProgress[], sentenceId: number, is_favorite: boolean) =>
  steps.map((step) =>
    step.sentence?.id === sentenceId
      ? { ...step, sentence: { ...step.sentence, is_favorite } }
      : step,
  )

interface LessonProps {
  task: Task
  steps: TaskProgress[]
  toCourses: () => void
  markFavorite: (sentenceId: number, isFavorite: boolean) => void
}

/** The study time counts from here, so a slow network isn't study. */
function TaskLesson({ task, steps, toCourses, markFavorite }: LessonProps) {
  const { t } = useTranslation()
  const { stage, duration, finish, goToNextLesson } = useLessonAttempt({
    fallback: addresses.courses,
    log: 'Error updating progress:',
  })
  if (stage === 'finished') {
    return (
      <LessonCompletionScreen
        duration={duration}
        title={t('standardPages:task.congratulations')}
        message={t('standardPages:task.completionMessage')}
        imageSrc="/images/buffalo-01-11.png"
        nextButtonText={t('standardPages:task.continueLearning')}
        onGoHome={toCourses}
        onNext={goToNextLesson}
      />
    )
  }
  return (
    <>
      <ActivityHeader
        title={task.translation?.name || task.name || t('standardPages:task.defaultLessonTitle')}
        backUrl={addresses.lessons}
        lessonId={task.lesson_id}
      />
      {steps.length > 0 ? (
        <fieldset disabled={stage === 'finishing'} className="contents">
          <Drill steps={steps} finish={() => void finish()} markFavorite={markFavorite} />
        </fieldset>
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

/** The steps one after another. It makes way for the completion screen, so that it begins anew. */
function Drill(props: Pick<LessonProps, 'steps' | 'markFavorite'> & { finish: () => void }) {
  const { steps, finish } = props
  const [place, setPlace] = useState(0)
  return (
    <TaskProgressView
      key={place}
      progress={steps[place]!}
      taskProgress={steps}
      currentTaskIndex={place}
      setCurrentTaskIndex={setPlace}
      onComplete={() => (place === steps.length - 1 ? finish() : setPlace(place + 1))}
      markFavorite={props.markFavorite}
    />
  )
}
