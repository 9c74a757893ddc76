import { type ReactNode, useState } from 'react'
import { Link, useLocation } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { CardSession, type SessionCard } from '@/learner/activity-kit/card-session/CardSession'
import { SessionEnd } from '@/learner/activity-kit/card-session/SessionEnd'
import { english } from '@/learner/activity-kit/phrase'
import { LearningHeader } from '@/learner/activity-kit/LearningHeader'
import { Button, buttonClass } from '@/ui/Button'
import { FigureTiles } from '@/ui/FigureTiles'
import { useLoaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { fetchStudyList } from '../service'
import { type StudyListItem, itemFields } from '../types'
import { type StudyPlan, chosenItems } from './plan'

const comesAgainAfter = 3

type StudyCard = SessionCard & Pick<StudyListItem, 'id'>

function cardOf(item: StudyListItem): StudyCard {
  const { name, ipa, meaning, image, note, audio } = itemFields(item)
  return {
    id: item.id,
    text: name,
    audio,
    front: { title: english(name), ipa },
    back: { title: { text: meaning }, image, note: { text: note } },
  }
}

function begin(all: StudyCard[], plan: StudyPlan) {
  const chosen = chosenItems(all, plan)
  prefetchAudio(
    chosen.map(({ audio }) => audio),
    'study list',
  )
  return chosen
}

/** Goes through a list card by card. Nothing is sent, so visitors can study too. */
export default function StudyListLearnPage() {
  const { t } = useTranslation()
  const plan = useLocation().state as StudyPlan | null
  if (plan?.studyListSlug) return <Study plan={plan} />
  return (
    <>
      <LearningHeader title={t('studyLists:startLearning')} backUrl={addresses.studyLists} />
      <EmptyState title={t('studyLists:invalidAccess')}>
        <BackButton to={addresses.studyLists}>{t('studyLists:backToLists')}</BackButton>
      </EmptyState>
    </>
  )
}

function Study({ plan }: { plan: StudyPlan }) {
  const { t } = useTranslation()
  const { studyListSlug: slug, studyListTitle: title, learningMode } = plan
  const back = addressOf('studyList', { slug })
  const items = useLoaded(slug, async () => {
    const { success, data } = await fetchStudyList(slug)
    if (!success || !data) throw new Error('The list was refused')
    const cards = (data.items ?? []).map(cardOf)
    return { all: cards, chosen: begin(cards, plan) }
  })
  /** Whether each card was known at first sight. */
  const [answers, setAnswers] = useState(new Map<number, boolean>())
  const [isDone, setDone] = useState(false)

  const { data } = items
  const header = (progress?: object) => (
    <LearningHeader title={title} backUrl={back} {...progress} />
  )
  if (!data?.chosen.length) {
    return (
      <>
        {header()}
        {items.loading ? (
          <Loading label={t('common:loading')} />
        ) : (
          <EmptyState title={t(`studyLists:${data ? 'noItemsToStudy' : 'loadError'}`)}>
            <BackButton to={back}>{t('studyLists:backToList')}</BackButton>
          </EmptyState>
        )}
      </>
    )
  }
  if (isDone) {
    const known = [...answers.values()].filter(Boolean).length
    const studyAgain = () => {
      items.setData({ ...data, chosen: begin(data.all, plan) })
      setAnswers(new Map())
      setDone(false)
    }
    return (
      <SessionEnd title={t('studyLists:sessionComplete')}>
        <p className="text-slate-700">{t('studyLists:completedStudying')}</p>
        <FigureTiles
          figures={[
            [t('studyLists:stats.known'), known],
            [t('studyLists:stats.needReview'), answers.size - known],
          ]}
        />
        <div className="flex flex-wrap justify-center gap-3">
          <Button onClick={studyAgain}>{t('studyLists:studyAgain')}</Button>
          <BackButton to={back}>{t('studyLists:backToList')}</BackButton>
        </div>
      </SessionEnd>
    )
  }
  return (
    <CardSession
      cards={data.chosen}
      header={header}
      answers={{
        forgotten: t('review:vocabularyReview.dontRemember'),
        remembered: t('review:vocabularyReview.remember'),
      }}
      repeatAfter={learningMode === 'spaced' ? comesAgainAfter : undefined}
      onAnswer={({ id }, isRemembered) =>
        setAnswers((old) => (old.has(id) ? old : new Map(old).set(id, isRemembered)))
      }
      onEnd={() => setDone(true)}
    />
  )
}

const BackButton = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link to={to} className={buttonClass('secondary')}>
    {children}
  </Link>
)
