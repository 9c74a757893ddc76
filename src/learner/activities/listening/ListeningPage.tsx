import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { ActivityFailure, ActivityFrame } from '@/learner/activity-kit/ActivityFrame'
import { useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { sortByTime } from '@/learner/activity-kit/sentences/exercise'
import {
  fetchListeningExercise,
  fetchListeningSubtitles,
  fetchListeningVocabularies,
} from '@/learner/activity-kit/sentences/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { useLoadedOnce } from '@/ui/useLoaded'
import { Listening } from './Listening'

async function loadListening(id: string) {
  try {
    const [{ data: exercise }, { data: subtitles }, { data: vocabularies }] = await Promise.all([
      fetchListeningExercise(id),
      fetchListeningSubtitles(id),
      fetchListeningVocabularies(id),
    ])
    if (!exercise) throw new Error('The exercise is empty')
    return {
      exercise,
      subtitles: sortByTime(subtitles),
      vocabularies: vocabularies ?? [],
    }
  } catch (error) {
    console.error('Error loading listening exercise:', error)
    throw error
  }
}

function ListeningPage() {
  const { t } = useTranslation()
  const { listeningId = '' } = useParams()
  const loaded = useLoadedOnce(listeningId, loadListening)
  const attempt = useLessonAttempt()
  const [openWord, setOpenWord] = useState<Vocabulary | null>(null)
  return (
    <ActivityFrame
      title={t('standardPages:listening.title')}
      loaded={loaded}
      loadingText={t('standardPages:listening.loadingExercise')}
      errorScreen={
        <ActivityFailure
          title={t('standardPages:listening.errorOccurred')}
          text={t('standardPages:listening.loadError')}
          button={t('standardPages:listening.backToCourses')}
        />
      }
      attempt={attempt}
      isKeptOpen={openWord !== null}
      completion={{
        title: t('standardPages:listening.completionTitle'),
        message: t('standardPages:listening.completionMessage'),
        nextButtonText: t('standardPages:listening.nextLesson'),
      }}
    >
      {(data) => (
        <Listening
          {...data}
          openWord={openWord}
          setOpenWord={setOpenWord}
          onEnd={() => void attempt.finish()}
        />
      )}
    </ActivityFrame>
  )
}
export default lessonPage(ListeningPage)
