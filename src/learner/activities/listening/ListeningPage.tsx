import { CircleAlert } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useNavigate, useParams } from 'react-router'
import { addresses } from '@/addresses'
import { useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { LearningHeader } from '@/learner/activity-kit/LearningHeader'
import { LessonCompletionScreen } from '@/learner/activity-kit/LessonCompletionScreen'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import {
  fetchListeningExercise,
  fetchListeningSubtitles,
  fetchListeningVocabularies,
} from '@/learner/activity-kit/sentences/service'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/newest'
import { EmptyState, Loading } from '@/ui/states'
import { Listening } from './Listening'

async function loadListening(id: string) {
  try {
    const [{ data: exercise }, { data: sentences }, { data: vocabularies }] = await Promise.all([
      fetchListeningExercise(id),
      fetchListeningSubtitles(id),
      fetchListeningVocabularies(id),
    ])
    if (!exercise) throw new Error('The exercise is empty')
    return {
      exercise,
      subtitles: sentences.toSorted((a, b) => a.start_time - b.start_time),
      vocabularies: vocabularies ?? [],
    }
  } catch (error) {
    console.error('Error loading listening exercise:', error)
    throw error
  }
}

function ListeningPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { listeningId = '' } = useParams()
  const { data, failure } = useLoaded(listeningId, loadListening)
  const attempt = useLessonAttempt()

  if (!data) {
    return (
      <>
        <LearningHeader title={t('standardPages:listening.title')} backUrl={addresses.lessons} />
        {failure ? (
          <EmptyState
            icon={<CircleAlert aria-hidden className="size-12 text-red-700" />}
            title={t('standardPages:listening.errorOccurred')}
          >
            <p>{t('standardPages:listening.loadError')}</p>
            <Button onClick={() => void navigate(addresses.courses)}>
              {t('standardPages:listening.backToCourses')}
            </Button>
          </EmptyState>
        ) : (
          <Loading label={t('standardPages:listening.loadingExercise')} />
        )}
      </>
    )
  }
  if (attempt.stage === 'finished') {
    return (
      <LessonCompletionScreen
        duration={attempt.duration}
        title={t('standardPages:listening.completionTitle')}
        message={t('standardPages:listening.completionMessage')}
        nextButtonText={t('standardPages:listening.nextLesson')}
        onGoHome={() => void navigate(addresses.lessons)}
        onRetry={attempt.restart}
        onNext={attempt.goToNextLesson}
      />
    )
  }
  return <Listening {...data} onEnd={() => void attempt.finish()} />
}
export default lessonPage(ListeningPage)
