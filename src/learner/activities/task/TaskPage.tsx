import { ClipboardX } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityFailure, ActivityFrame } from '@/learner/activity-kit/ActivityFrame'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { useLeave, useLeaveConfirmation } from '@/learner/activity-kit/leaving'
import { useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { fetchTask } from '@/learner/activity-kit/service'
import { useLatePressCheck } from '@/ui/action'
import { Button } from '@/ui/Button'
import { useReloadableState } from '@/ui/reloadableState'
import { useLoadedOnce } from '@/ui/useLoaded'
import { EmptyState } from '@/ui/states'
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
    return task && { task, steps }
  } catch (error) {
    console.error('Error loading lesson data:', error)
    throw error
  }
}

function TaskPage() {
  const { t } = useTranslation()
  const leave = useLeave()
  const { taskId = '' } = useParams()
  const loaded = useLoadedOnce(taskId, loadTask)
  const attempt = useLessonAttempt({
    fallback: addresses.courses,
    logMessage: 'Error updating progress:',
    isReady: loaded.data !== undefined,
  })
  useLeaveConfirmation(true, t('standardPages:task.unloadWarning'))
  const goToCourses = () => leave(addresses.courses)
  const markFavorite = (sentenceId: number, is_favorite: boolean) =>
    loaded.setData(
      (old) => old && { ...old, steps: updateFavorite(old.steps, sentenceId, is_favorite) },
    )

  return (
    <ActivityFrame
      title={t('learning:task')}
      loaded={loaded}
      loadingText={t('standardPages:writing.loadingLesson')}
      errorScreen={
        <ActivityFailure
          title={t('standardPages:task.errorOccurred')}
          text={t('standardPages:task.loadError')}
          button={t('standardPages:task.backToCourseList')}
        />
      }
      attempt={attempt}
      completion={{
        title: t('standardPages:task.congratulations'),
        message: t('standardPages:task.completionMessage'),
        nextButtonText: t('standardPages:task.continueLearning'),
        onGoHome: goToCourses,
        onRetry: undefined,
      }}
    >
      {({ task, steps }) => (
        <>
          <ActivityHeader
            title={
              task.translation?.name || task.name || t('standardPages:task.defaultLessonTitle')
            }
            backUrl={addresses.lessons}
            lessonId={task.lesson_id}
          />
          {steps.length > 0 ? (
            <fieldset disabled={attempt.stage === 'finishing'} className="contents">
              <TaskSteps
                steps={steps}
                finish={() => void attempt.finish()}
                markFavorite={markFavorite}
              />
            </fieldset>
          ) : (
            <EmptyState
              icon={<ClipboardX aria-hidden className="size-12" />}
              title={t('standardPages:task.noExercises')}
            >
              <p>{t('standardPages:task.noExercisesFound')}</p>
              <Button onClick={goToCourses}>{t('standardPages:task.backToCourseList')}</Button>
            </EmptyState>
          )}
        </>
      )}
    </ActivityFrame>
  )
}
export default lessonPage(TaskPage)

const updateFavorite = (steps: TaskProgress[], sentenceId: number, is_favorite: boolean) =>
  steps.map((step) =>
    step.sentence?.id === sentenceId
      ? { ...step, sentence: { ...step.sentence, is_favorite } }
      : step,
  )

interface TaskStepsProps {
  steps: TaskProgress[]
  finish: () => void
  markFavorite: (sentenceId: number, isFavorite: boolean) => void
}

/**
 * Shows the steps one after another, and keeps the current one after a reload. The completion screen unmounts this
 * component, so a retry starts with the first step.
 */
function TaskSteps({ steps, finish, markFavorite }: TaskStepsProps) {
  const [storedIndex, setStepIndex] = useReloadableState(0)
  const stepIndex = Math.min(storedIndex, steps.length - 1) // an author may have deleted steps
  const isLastStep = stepIndex === steps.length - 1
  const openNext = () => (isLastStep ? finish() : setStepIndex(stepIndex + 1))
  const { noteAutoAdvance, isLatePress } = useLatePressCheck()
  return (
    <TaskProgressView
      key={stepIndex}
      progress={steps[stepIndex]!}
      taskProgress={steps}
      currentTaskIndex={stepIndex}
      setCurrentTaskIndex={setStepIndex}
      onNext={() => {
        if (!isLatePress()) openNext()
      }}
      onAnswered={() => {
        noteAutoAdvance()
        openNext()
      }}
      markFavorite={markFavorite}
    />
  )
}
