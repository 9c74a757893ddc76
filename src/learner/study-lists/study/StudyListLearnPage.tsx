/*
 * Runs one flashcard session for a study list, from the plan in the navigation state to the
 * closing figures. The plan names the list, the mode and the number of cards; without it, only a
 * way back to the lists is shown. The list is fetched once, its items become cards, and a
 * selection of them goes to the card session. Answers collect in a map that the end screen counts,
 * and studying again draws from the cards already loaded.
 */
import { type ReactNode, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { CardSession, type SessionCard } from '@/learner/activity-kit/card-session/CardSession'
import { SessionEnd } from '@/learner/activity-kit/card-session/SessionEnd'
import { englishPhrase } from '@/learner/activity-kit/phrase'
import { LearningHeader } from '@/learner/activity-kit/LearningHeader'
import { Button, buttonClass } from '@/ui/Button'
import { FigureTiles } from '@/ui/FigureTiles'
import { useLoadedOnce } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { fetchStudyList } from '../service'
import { type StudyListItem, toItemForm } from '../types'
import { type StudyPlan, getNextItems, selectItems, storeLastItem } from './plan'

const cardsBeforeRepeat = 3

/**
 * The id stays on the card because the answers and the stored position in the list both refer to
 * it.
 */
type StudyCard = SessionCard & Pick<StudyListItem, 'id'>

function toStudyCard(item: StudyListItem): StudyCard {
  // An item without its own text, picture or audio gets them from its word or sentence here, and
  // text that is still missing becomes an empty string.
  const { name, ipa, meaning, image, note, audio } = toItemForm(item)
  return {
    id: item.id,
    text: name,
    audio,
    front: { title: englishPhrase(name), ipa },
    back: { title: { text: meaning }, image, note: { text: note } },
  }
}

/**
 * Selects and prefetches in one step, so the audio requested belongs to the very cards returned,
 * even when they were shuffled.
 */
function startSession(availableCards: StudyCard[], plan: StudyPlan) {
  const sessionCards = selectItems(availableCards, plan)
  prefetchAudio(
    sessionCards.map(({ audio }) => audio),
    'study list',
  )
  return sessionCards
}

/** Shows the items of a list as flashcards. No results are sent, so visitors can study, too. */
export default function StudyListLearnPage() {
  const { t } = useTranslation()
  // The state is null when the page is opened directly by its address. The cast checks nothing at
  // runtime, so the slug is tested before the plan is used.
  const plan = useLocation().state as StudyPlan | null
  if (plan?.studyListSlug) return <StudySession plan={plan} />
  return (
    <>
      <LearningHeader title={t('studyLists:startLearning')} backUrl={addresses.studyLists} />
      <EmptyState title={t('studyLists:invalidAccess')}>
        <BackButton to={addresses.studyLists}>{t('studyLists:backToLists')}</BackButton>
      </EmptyState>
    </>
  )
}

function StudySession({ plan }: { plan: StudyPlan }) {
  const { t } = useTranslation()
  const { studyListSlug: slug, studyListTitle: title, learningMode } = plan
  const isInOrder = learningMode === 'sequential'
  const listAddress = addressOf('studyList', { slug })
  const loaded = useLoadedOnce(slug, async () => {
    const { success, data } = await fetchStudyList(slug)
    // Throwing leaves the data empty, which is how the code below tells a failed load from a list
    // without items.
    if (!success || !data) throw new Error('The list was refused')
    const cards = (data.items ?? []).map(toStudyCard)
    // With ids 4, 7, 9 and a stored 7, only 9 is available. With 9 stored, nothing stored or an id
    // no longer in the list, all three are.
    const availableCards = isInOrder ? getNextItems(slug, cards) : cards
    // The selection is kept as data because selecting during render would reshuffle a random
    // session each time.
    return { availableCards, sessionCards: startSession(availableCards, plan) }
  })
  /** Maps each card's id to whether the learner knew the card the first time. */
  const [answers, setAnswers] = useState(new Map<number, boolean>())
  const [isDone, setDone] = useState(false)

  const { data } = loaded
  const renderHeader = (progress?: object) => (
    <LearningHeader title={title} backUrl={listAddress} {...progress} />
  )
  // Covers loading, a failed load and an empty selection. Past this point, the data is present and
  // has at least one card.
  if (!data?.sessionCards.length) {
    return (
      <>
        {renderHeader()}
        {loaded.loading ? (
          <Loading label={t('common:loading')} />
        ) : (
          <EmptyState title={t(`studyLists:${data ? 'noItemsToStudy' : 'loadError'}`)}>
            <BackButton to={listAddress}>{t('studyLists:backToList')}</BackButton>
          </EmptyState>
        )}
      </>
    )
  }
  if (isDone) {
    const knownCount = [...answers.values()].filter(Boolean).length
    const studyAgain = () => {
      // The available cards stay as they were at loading, so an in-order session repeats the same
      // cards, while a random one is shuffled anew.
      loaded.setData({ ...data, sessionCards: startSession(data.availableCards, plan) })
      setAnswers(new Map())
      setDone(false)
    }
    // The completion text needs a session that covered every available card: 10 of 25 don't show
    // it, but the last 5 of an in-order list do.
    return (
      <SessionEnd title={t('studyLists:sessionComplete')}>
        {data.sessionCards.length === data.availableCards.length && (
          <p className="text-slate-700">{t('studyLists:completedStudying')}</p>
        )}
        <FigureTiles
          figures={[
            [t('studyLists:stats.known'), knownCount],
            [t('studyLists:stats.needReview'), answers.size - knownCount],
          ]}
        />
        <div className="flex flex-wrap justify-center gap-3">
          <Button onClick={studyAgain}>{t('studyLists:studyAgain')}</Button>
          <BackButton to={listAddress}>{t('studyLists:backToList')}</BackButton>
        </div>
      </SessionEnd>
    )
  }
  return (
    <CardSession
      cards={data.sessionCards}
      header={renderHeader}
      answerLabels={{
        forgotten: t('review:vocabularyReview.dontRemember'),
        remembered: t('review:vocabularyReview.remember'),
      }}
      repeatAfter={learningMode === 'spaced' ? cardsBeforeRepeat : undefined}
      onAnswer={({ id }, isRemembered) => {
        // Storing after every answer, known or not, lets a learner who leaves midway continue with
        // the next item.
        if (isInOrder) storeLastItem(slug, id)
        // Only the first answer to a card counts, so one that is forgotten and later remembered
        // still needs review. The map is copied because React ignores a state update that returns
        // the same object.
        setAnswers((old) => (old.has(id) ? old : new Map(old).set(id, isRemembered)))
      }}
      onEnd={() => setDone(true)}
    />
  )
}

/** Replaces the session's history entry, because the back button would start the session again. */
const BackButton = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link replace to={to} className={buttonClass('secondary')}>
    {children}
  </Link>
)
