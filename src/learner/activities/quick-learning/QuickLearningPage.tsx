/*
 * Leads the learner through a batch of a topic's items: choose a mode, answer or skip each item,
 * see the summary. `batch` decides which of these is shown: undefined means the mode dialog, an
 * index within the list means an item, and an index past its end means the summary. Loading a
 * batch takes precedence over all three. If the topic or its items can't be loaded, demo data
 * takes their place, and the results of demo items are not recorded.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { useLeave } from '@/learner/activity-kit/leaving'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { readStudyClock } from '@/learner/activity-kit/studyClock'
import { useAction } from '@/ui/action'
import { useBackButton } from '@/ui/backButton'
import { Dialog } from '@/ui/Dialog'
import { useLoaded, useLatestRunCheck } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { getStoragePath } from './cloze'
import { DEMO_SENTENCE_STUDY_LIST, DEMO_TOPIC, DEMO_VOCABULARY_STUDY_LIST } from './demo'
import { QuickLearningClozeItem } from './QuickLearningClozeItem'
import { QuickLearningModeSelect } from './QuickLearningModeSelect'
import { QuickLearningSummary } from './QuickLearningSummary'
import {
  type QuickLearningMode,
  type TopicStudyItem,
  fetchTopic,
  fetchTopicStudyList,
} from './service'

interface Batch {
  items: TopicStudyItem[]
  /** Whether these are demo items, shown because the topic's items could not be loaded. */
  isDemo: boolean
  /** Index of the current item. After the last item, the page shows the summary. */
  index: number
  correctCount: number
  /**
   * Skipped items are not included, so this can be lower than the number of items passed.
   */
  answeredCount: number
  startTime: number
}

/** Loads the items of a batch, or returns demo items if the request fails. */
async function loadItems(topicId: string, mode: QuickLearningMode) {
  try {
    const params = { method: mode, limit: 10, algorithm: 'spaced_repetition' }
    const { data } = await fetchTopicStudyList(topicId, params)
    // A response without a list is treated like a failed request and leads to the demo items. An
    // empty list passes, and the caller handles it.
    if (!Array.isArray(data?.items)) throw new Error('The answer holds no items')
    return { items: data.items, isDemo: false }
  } catch (error) {
    console.error('Error fetching lesson data:', error)
    console.log('Using demo data as fallback...')
    // There are two demo lists for three modes: "sentence" and "mixed" share the sentences.
    const demo = mode === 'vocabulary' ? DEMO_VOCABULARY_STUDY_LIST : DEMO_SENTENCE_STUDY_LIST
    return { items: demo.items, isDemo: true }
  }
}

function QuickLearningPage() {
  const { t } = useTranslation()
  const leave = useLeave()
  const { topicId = '' } = useParams()
  const { data, failure } = useLoaded(topicId, fetchTopic, () => {
    console.log('Using demo topic data as fallback...')
    toast.info(t('standardPages:interactive.demoTopic'))
  })
  // Loaded data comes first, so a reload that fails later doesn't replace a real topic with the
  // demo topic. While the first request runs, `topic` is undefined and the header shows a general
  // title.
  const topic = data?.data ?? (failure ? DEMO_TOPIC : undefined)
  const [batch, setBatch] = useState<Batch>()
  const startRun = useLatestRunCheck()
  // Links to a whole topic have no lesson in their address. Then `attempt.finish` records nothing.
  const attempt = useLessonAttempt({ isReady: batch !== undefined })

  const [startBatch, isLoading] = useAction(async (mode: QuickLearningMode) => {
    const isLatestRun = startRun()
    const { items, isDemo } = await loadItems(topicId, mode)
    // If another run has started in the meantime, this result is dropped, so that a slow response
    // can't replace the newer batch.
    if (!isLatestRun()) return
    if (isDemo) toast.info(t('standardPages:interactive.demoFeature'))
    // `batch` stays undefined here, so the mode dialog appears again and the learner can choose
    // another mode.
    if (!items.length) return toast.warning(t('standardPages:interactive.noData'))
    setBatch({
      items,
      isDemo,
      index: 0,
      correctCount: 0,
      answeredCount: 0,
      startTime: readStudyClock(),
    })
    // Uses the same storage paths as the audio button, so that playback can profit from the files
    // loaded ahead. Items without recordings add nothing.
    prefetchAudio(
      items.flatMap(({ data }) =>
        (data?.audios ?? []).map(({ full_url }) => full_url && getStoragePath(full_url)),
      ),
      'interactive learning',
    )
  })

  const goToLessons = () => leave(addresses.lessons)
  // The dialog for the mode ignores the press, as it ignores Escape. Nothing is lost there, so leave the lesson.
  useBackButton(!batch && !isLoading, goToLessons)

  if (isLoading) return <Loading label={t('standardPages:interactive.loading')} />
  // Undefined both before a batch starts and after its last item, so the next condition also
  // checks `batch`.
  const item = batch?.items[batch.index]
  if (batch && !item) {
    return (
      <QuickLearningSummary
        correctAnswers={batch.correctCount}
        totalAnswers={batch.answeredCount}
        lessonStartTime={batch.startTime}
        onRestart={() => {
          // Begins a new attempt, so that the next batch is recorded separately. Clearing the
          // batch then brings back the mode dialog.
          attempt.restart()
          setBatch(undefined)
        }}
      />
    )
  }
  // Used for both continuing and skipping. It copies the batch of the current render, so an answer
  // must be counted in an earlier render, or its counts would be lost. The item component ensures
  // this by continuing only once its result is set.
  const goToNextItem = () => {
    if (!batch) return
    const index = batch.index + 1
    setBatch({ ...batch, index })
    // True once per batch, when the last item is left: with 10 items, the index goes from 9 to 10.
    // A batch of skipped items also counts as finished.
    if (index === batch.items.length && !batch.isDemo) void attempt.finish()
  }
  return (
    <>
      <ActivityHeader
        title={topic?.name || t('standardPages:interactive.title')}
        backUrl={addresses.lessons}
        lessonId={null}
      />
      {batch && item ? (
        <QuickLearningClozeItem
          key={batch.index}
          item={item}
          itemIndex={batch.index}
          totalItems={batch.items.length}
          onAnswerSubmit={(isCorrect) =>
            setBatch({
              ...batch,
              answeredCount: batch.answeredCount + 1,
              correctCount: batch.correctCount + (isCorrect ? 1 : 0),
            })
          }
          onNext={goToNextItem}
          onSkip={goToNextItem}
        />
      ) : (
        <Dialog
          open
          title={t('standardPages:interactive.mode.selectTitle')}
          closeLabel={t('common:close')}
          width="max-w-3xl"
          dismissable={false}
          onClose={goToLessons}
        >
          <QuickLearningModeSelect onModeSelect={startBatch} />
        </Dialog>
      )}
    </>
  )
}
export default lessonPage(QuickLearningPage)
