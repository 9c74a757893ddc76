/*
 * Shows a flashcard lesson, from loading the set to sending its result. `loadFlashcardSet` fetches
 * the set named in the address and builds its cards, and `ActivityFrame` hands both to
 * `FlashcardLesson`. The deck reports answers and the current index upwards; the answers gather in
 * a ref and go to `attempt.finish` together. The page, the frame and the lesson share one
 * `attempt`, and its stage decides whether answers still count and whether study time still runs.
 */
import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityFailure, ActivityFrame } from '@/learner/activity-kit/ActivityFrame'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { type LessonAttempt, useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import type { StudiedItem } from '@/offline/lessonProgress'
import { useStableCallback } from '@/ui/action'
import { useLoadedOnce } from '@/ui/useLoaded'
import { EmptyState } from '@/ui/states'
import { type Card, createCards } from './cards'
import { FlashcardDeck, deckKinds } from './FlashcardDeck'
import { type FlashcardSet, fetchFlashcard } from './service'
import { useStudyTimeUpdates } from './studyTime'

/**
 * Gives null for a response without a set, and throws when the request fails. The page has a
 * separate screen for each case.
 */
async function loadFlashcardSet(id: string) {
  try {
    const { data: set } = await fetchFlashcard(id)
    if (!set) return null
    // A missing lesson is just logged, and the set still opens.
    if (!set.lesson_id) console.warn('Warning: lesson_id is missing from flashcard data:', set)
    const cards = createCards(set)
    // Not awaited, so the cards don't wait for their sounds.
    prefetchAudio(
      cards.map(({ audio }) => audio),
      'flashcard',
    )
    return { set, cards }
  } catch (error) {
    console.error('Error loading flashcard data:', error)
    throw error
  }
}

function FlashcardPage() {
  const { t } = useTranslation()
  const { flashcardId = '' } = useParams()
  const loaded = useLoadedOnce(flashcardId, loadFlashcardSet)
  // A refused result leaves the lesson open, so the learner can answer the last card again, which
  // calls `finish` once more.
  const attempt = useLessonAttempt({
    logMessage: 'Error updating flashcard progress:',
    isReady: loaded.data !== undefined,
    staysOpenIfRefused: true,
    completionDelay: 600,
  })
  // `isReady` above is also true for null, a set that wasn't found. `!!` keeps study time from
  // starting for it.
  useStudyTimeUpdates(!!loaded.data, attempt.stage)

  const renderFailure = (textKey: string) => (
    <ActivityFailure
      title={t('standardPages:flashcard.error')}
      text={t(`standardPages:flashcard.${textKey}`)}
      button={t('standardPages:flashcard.backToCourses')}
    />
  )
  return (
    <ActivityFrame
      title={t('learning:flashcard')}
      loaded={loaded}
      loadingText={t('standardPages:writing.loadingLesson')}
      errorScreen={renderFailure('loadError')}
      notFoundScreen={renderFailure('notFound')}
      attempt={attempt}
      completion={{
        title: t('standardPages:flashcard.congratulations'),
        message: t('standardPages:flashcard.completedMessage', {
          count: loaded.data?.cards.length,
        }),
        nextButtonText: t('standardPages:flashcard.continue'),
        // Hide the retry button, which `ActivityFrame` shows by default.
        onRetry: undefined,
      }}
    >
      {(lesson) => <FlashcardLesson {...lesson} attempt={attempt} />}
    </ActivityFrame>
  )
}
export default lessonPage(FlashcardPage)

interface Props {
  set: FlashcardSet
  cards: Card[]
  attempt: LessonAttempt
}

/** Collects the learner's answers and finishes the lesson when there are as many answers as cards. */
function FlashcardLesson({ set, cards, attempt }: Props) {
  const { t } = useTranslation()
  const [index, setIndex] = useState(0)
  // A ref, because a new answer needs no render, and the list must outlast a refused result.
  const answers = useRef<StudiedItem[]>([])
  const itemType = set.type || 'vocabulary'
  const isSentenceSet = itemType === 'sentence'

  const addAnswer = useStableCallback((id: number, status: StudiedItem['status']) => {
    // Answers that arrive while the result is being sent, or after the end, are dropped.
    if (attempt.stage !== 'working') return
    const answer = { id, status, timestamp: Date.now(), type: itemType }
    answers.current = [...answers.current, answer]
    // `>=` rather than `===`: after a refusal, a third answer to a set of 2 cards must send the
    // result again, with all 3 answers.
    if (answers.current.length >= cards.length) {
      void attempt.finish({ studied_items: answers.current })
    }
  })

  return (
    <>
      <ActivityHeader
        title={set.translations?.name || set.name || t('learning:flashcard')}
        backUrl={addresses.lessons}
        lessonId={set.lesson_id}
        showProgressBar
        currentIndex={index}
        totalItems={cards.length}
      />
      {cards.length > 0 ? (
        <FlashcardDeck
          cards={cards}
          kind={isSentenceSet ? deckKinds.sentence : deckKinds.vocabulary}
          onUpdateProgress={addAnswer}
          onIndexChange={setIndex}
        />
      ) : (
        <EmptyState
          title={t(`standardPages:flashcard.${isSentenceSet ? 'noSentences' : 'noVocabulary'}`)}
        />
      )}
    </>
  )
}
