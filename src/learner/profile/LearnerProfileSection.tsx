import { SliderField } from '@/ui/SliderField'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { nameOf } from '@/records/names'
import { statusOf } from '@/api/request'
import { useAuth } from '@/session/AuthProvider'
import {
  type LearnerProfile,
  fetchGoals,
  fetchInterestAreas,
  fetchLearningStyles,
  fetchLevels,
  fetchMyLearnerProfile,
} from '@/session/learnerProfile'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { Notice } from '@/ui/Notice'
import { useLoaded } from '@/ui/newest'
import { Loading } from '@/ui/states'
import { type Choices, type Offers, lists, offered, saveChoices, takesSeveral } from './choices'
import { DEFAULT_LEARNING_STYLES } from './defaultStyles'
import { Tiles } from './Tiles'
import { useTurnedFocus } from './useTurnedFocus'

/** Only "not found" and an empty answer mean that there is no profile: saving replaces the whole of it. */
async function loadProfile(): Promise<LearnerProfile | null> {
  const profile = await fetchMyLearnerProfile().catch((failure: unknown) => {
    if (statusOf(failure) === 404) return null
    throw failure
  })
  if (profile && typeof profile !== 'object') throw new TypeError('The profile is no record')
  return Object.keys(profile ?? {}).length ? profile : null
}

async function load() {
  const [goals, interests, level, style, profile] = await Promise.all([
    offered(fetchGoals(), []),
    offered(fetchInterestAreas(), []),
    offered(fetchLevels(), []),
    offered(fetchLearningStyles(), DEFAULT_LEARNING_STYLES),
    loadProfile(),
  ])
  return { offers: { goals, interests, level, style }, profile }
}

const firstChoices: Choices = { goals: [], interests: [], style: [], level: [1], weeklyHours: 3.5 }

function choicesOf({ learner_profile, learner_goals, learner_interests }: LearnerProfile): Choices {
  const { style_id, level_id, weekly_hours } = learner_profile ?? {}
  return {
    goals: (learner_goals ?? []).map(({ goal_id }) => goal_id),
    interests: (learner_interests ?? []).map(({ interest_id }) => interest_id),
    style: style_id ? [style_id] : [],
    level: level_id ? [level_id] : [],
    weeklyHours: weekly_hours ?? 0,
  }
}

/** The learning preferences on the profile page: loads and saves on its own. */
export function LearnerProfileSection() {
  const { t } = useTranslation()
  const { user } = useAuth()
  // What is offered and chosen comes in the learner's language.
  const { data, loading, setData } = useLoaded(user?.native_language, load)
  if (data) {
    const setProfile = (profile: LearnerProfile) => setData((old) => old && { ...old, profile })
    return <Preferences {...data} setProfile={setProfile} />
  }
  if (loading) return <Loading label={t('common:loading')} />
  return (
    <Section
      buttons={<Button disabled>{t('learnerProfileSection:editButton')}</Button>}
      notice={<Notice kind="error">{t('learnerProfileSection:loadDataError')}</Notice>}
    />
  )
}

interface SectionProps {
  heading?: ComponentProps<'h2'>
  buttons: ReactNode
  notice: ReactNode
  children?: ReactNode
}

/** Its head stays in sight: the choices are long, and the buttons and their outcome belong together. */
function Section({ heading, buttons, notice, children }: SectionProps) {
  const { t } = useTranslation()
  return (
    <section className="space-y-6 rounded-2xl bg-white p-5 shadow-sm sm:p-8">
      <header className="sticky top-16 z-10 -mx-5 space-y-3 rounded-2xl bg-white px-5 py-2 sm:-mx-8 sm:px-8">
        <div className="flex flex-wrap items-center justify-between gap-3">
          <h2 {...heading} className="text-xl font-bold">
            {t('learnerProfileSection:title')}
          </h2>
          <div className="flex gap-3">{buttons}</div>
        </div>
        {notice}
      </header>
      {children}
    </section>
  )
}

interface PreferencesProps {
  offers: Offers
  profile: LearnerProfile | null
  setProfile: (profile: LearnerProfile) => void
}

function Preferences({ offers, profile, setProfile }: PreferencesProps) {
  const { t } = useTranslation()
  const [choices, setChoices] = useState(() => (profile ? choicesOf(profile) : firstChoices))
  const [editing, setEditing] = useState(false)
  const heading = useTurnedFocus(editing)
  const [outcome, setOutcome] = useState<'updateSuccess' | 'saveError'>()

  const edit = (on: boolean) => {
    setEditing(on)
    setOutcome(undefined)
  }

  const cancel = () => {
    edit(false)
    if (profile) setChoices(choicesOf(profile))
  }

  const [save, saving] = useAction(async () => {
    setOutcome(undefined)
    try {
      await saveChoices(choices)
      setProfile(await fetchMyLearnerProfile())
      setEditing(false)
      setOutcome('updateSuccess')
    } catch {
      setOutcome('saveError')
    }
  })

  const text = (key: string) => t(`learnerProfileSection:${key}`)
  const hours = (count: number, unit: string) =>
    `${Math.trunc(count)} ${text(`sections.weekly.${unit}`)}`

  const { learning_style, level, weekly_hours } = profile?.learner_profile ?? {}
  const stored = {
    goals: profile?.learner_goals?.map(({ goal }) => nameOf(goal)) ?? [],
    interests: profile?.learner_interests?.map(({ interest }) => nameOf(interest)) ?? [],
    style: learning_style ? [nameOf(learning_style)] : [],
    level: level ? [nameOf(level)] : [],
    weekly: weekly_hours ? [hours(weekly_hours, 'hours')] : [],
  }

  const buttons = editing ? (
    <>
      <Button look="secondary" disabled={saving} onClick={cancel}>
        {text('cancelButton')}
      </Button>
      <Button disabled={saving} onClick={save}>
        {text(saving ? 'saving' : 'saveButton')}
      </Button>
    </>
  ) : (
    // With the key it is another button than "cancel", which would get its focus.
    <Button key="edit" look="secondary" onClick={() => edit(true)}>
      {text('editButton')}
    </Button>
  )

  const notice = outcome && (
    <Notice kind={outcome === 'saveError' ? 'error' : 'success'}>{text(outcome)}</Notice>
  )

  return (
    <Section heading={heading} buttons={buttons} notice={notice}>
      <fieldset disabled={saving} className="space-y-6">
        {([...lists, 'weekly'] as const).map((block) => {
          const title = text(`sections.${block}.title`)
          return (
            <div key={block}>
              <h3 className="mb-2 font-semibold text-slate-700">{title}</h3>
              {!editing && <Chips texts={stored[block]} empty={text(`sections.${block}.empty`)} />}
              {editing && block === 'weekly' && (
                <SliderField
                  min={1}
                  max={40}
                  label={hours(choices.weeklyHours, 'hoursLabel')}
                  value={choices.weeklyHours}
                  onChange={(weeklyHours) => setChoices({ ...choices, weeklyHours })}
                  marks={[1, 10, 20, 30, 40].map((mark) => text(`sections.weekly.marks.${mark}`))}
                />
              )}
              {editing && block !== 'weekly' && (
                <Tiles
                  label={title}
                  options={offers[block]}
                  several={takesSeveral(block)}
                  chosen={choices[block]}
                  onChange={(chosen) => setChoices({ ...choices, [block]: chosen })}
                  descriptions={takesSeveral(block) ? undefined : ''}
                />
              )}
            </div>
          )
        })}
      </fieldset>
    </Section>
  )
}

const Chips = ({ texts, empty }: { texts: string[]; empty: string }) =>
  texts.length ? (
    <ul className="flex flex-wrap gap-2">
      {texts.map((text) => (
        <li key={text} className="rounded-full bg-orange-100 px-3 py-1 text-sm text-slate-900">
          {text}
        </li>
      ))}
    </ul>
  ) : (
    <p className="text-slate-600">{empty}</p>
  )
