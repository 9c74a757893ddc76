/*
 * Shows the learner's saved preferences as chips, and lets them be changed in place with tiles and
 * a slider. The outer component loads the profile and the option lists, and hands over to the
 * inner one once it knows the profile or knows that there is none. The inner one keeps the edits
 * apart from the saved profile, and a save lays them over a newly requested profile before the
 * whole set is sent. Undefined and null must stay distinct on this path: undefined means not
 * loaded, null means that the server has no profile.
 */
import { SliderField } from '@/ui/SliderField'
import { type ComponentProps, type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { nameOf } from '@/records/names'
import { preferLatestRecord, statusOf } from '@/api/request'
import { useAuth } from '@/session/AuthProvider'
import { type LearnerProfile, fetchMyLearnerProfile } from '@/session/learnerProfile'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { useEditedFields } from '@/ui/useEditedFields'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { IfLoadFailed } from '@/ui/LoadFailure'
import { Notice } from '@/ui/Notice'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import {
  type Choices,
  type ProfileOptions,
  getChoices,
  getChosenOptions,
  choiceLists,
  saveChoices,
  allowsSeveralChoices,
  useProfileOptions,
  applyChoices,
} from './choices'
import { DEFAULT_LEARNING_STYLES } from './defaultStyles'
import { Tiles } from './Tiles'
import { useFocusOnToggle } from './useFocusOnToggle'

/**
 * Loads the learner's profile. Returns null only if the server has none, because the page then shows default choices,
 * and saving them would replace an existing profile.
 */
async function loadProfile(options?: { requireFresh: boolean }): Promise<LearnerProfile | null> {
  // Only a 404 becomes null. Other failures go on to the caller, so that an outage isn't mistaken
  // for a learner without a profile.
  const profile = await fetchMyLearnerProfile(options).catch((failure: unknown) => {
    if (statusOf(failure) === 404) return null
    throw failure
  })
  // A text such as "error" has five keys for Object.keys, so without this check it would pass as a
  // filled profile.
  if (profile && typeof profile !== 'object') throw new TypeError('The profile is no record')
  // An empty object counts as no profile, just like a 404.
  return Object.keys(profile ?? {}).length ? profile : null
}

/**
 * Starting point for editing when there is no profile. Each list holds option ids, even the level,
 * where one id is enough.
 */
const defaultChoices: Choices = {
  goals: [],
  interests: [],
  style: [],
  level: [1],
  weeklyHours: 3.5,
}

/** The learning preferences on the profile page, with their own requests and buttons. */
export function LearnerProfileSection() {
  const { t } = useTranslation()
  const { user } = useAuth()
  const { options, areOptionsLoading, requests } = useProfileOptions({
    style: DEFAULT_LEARNING_STYLES,
  })
  // The profile has texts in the learner's language, so a new language loads the profile again.
  const languageOfTexts = user?.native_language
  const loadedProfile = useLoaded(languageOfTexts, () => loadProfile())
  // Picks up changes from other devices when the learner comes back to the app.
  useOnAppReturn(loadedProfile.refreshUnlessLoading)

  const { data: profile, loading, failure } = loadedProfile
  // A profile of null doesn't count as a first load, because it is already an answer. After a
  // failure, the frame with the retry takes the place of the loading label.
  const isFirstLoad = profile === undefined && loading && !failure
  if (isFirstLoad || areOptionsLoading) return <Loading label={t('common:loading')} />
  if (profile === undefined) {
    // Editing stays disabled here: with an unknown profile, the form could only start from the
    // defaults, and saving those could replace real choices.
    return (
      <SectionFrame
        buttons={<Button disabled>{t('learnerProfileSection:editButton')}</Button>}
        notice={
          <IfLoadFailed of={loadedProfile} retryLabel={t('common:refresh')}>
            {t('learnerProfileSection:loadDataError')}
          </IfLoadFailed>
        }
      />
    )
  }
  return (
    <Preferences
      options={options}
      requests={requests}
      profile={profile}
      setProfile={loadedProfile.setData}
      refreshSilently={loadedProfile.refreshSilently}
    />
  )
}

interface SectionFrameProps {
  /**
   * Spread on the heading before its own class name, so a className given here has no effect.
   */
  headingProps?: ComponentProps<'h2'>
  buttons: ReactNode
  notice: ReactNode
  /**
   * Left out when loading has failed, as there is nothing to show below the header.
   */
  children?: ReactNode
}

/** The header is sticky, so that the buttons and their messages stay visible above the long choices. */
function SectionFrame({ headingProps, buttons, notice, children }: SectionFrameProps) {
  const { t } = useTranslation()
  return (
    <section className="space-y-6 rounded-2xl bg-white p-5 shadow-sm sm:p-8">
      <header className="sticky top-16 z-10 -mx-5 space-y-3 rounded-2xl bg-white px-5 py-2 sm:-mx-8 sm:px-8">
        <div className="flex flex-wrap items-center justify-between gap-3">
          <h2 {...headingProps} className="text-xl font-bold">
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
  options: ProfileOptions
  /**
   * One request per option list. The tiles get the one for their block next to its options.
   */
  requests: ReturnType<typeof useProfileOptions>['requests']
  /**
   * Null if the server has no profile. Editing then starts from the default choices, while the
   * chips show their empty texts.
   */
  profile: LearnerProfile | null
  setProfile: (profile: LearnerProfile) => void
  refreshSilently: () => void
}

function Preferences({
  options,
  requests,
  profile,
  setProfile,
  refreshSilently,
}: PreferencesProps) {
  const { t } = useTranslation()
  const savedChoices = profile ? getChoices(profile) : defaultChoices
  // The values are the saved choices with the edits on top, and the changes are the edits alone.
  // Saving depends on this difference.
  const { values: choices, changes, change, forget } = useEditedFields(savedChoices)
  const [editing, setEditing] = useState(false)
  const headingProps = useFocusOnToggle(editing)
  // Both results are also translation keys, so the notice can show them directly.
  const [saveResult, setSaveResult] = useState<'updateSuccess' | 'saveError'>()

  // Also removes the message of the last save, so that it doesn't stay above a newly opened or
  // cancelled form.
  const switchEditing = (isOn: boolean) => {
    setEditing(isOn)
    setSaveResult(undefined)
  }

  const cancel = () => {
    switchEditing(false)
    // Without a saved profile, the edits aren't dropped, so they are still there when editing is
    // opened again.
    if (profile) forget()
  }

  const [save, saving] = useAction(async () => {
    setSaveResult(undefined)
    try {
      // Saving replaces the whole profile, so include what another device may have changed.
      const latestProfile = await preferLatestRecord(loadProfile({ requireFresh: true }), profile)
      // Only edited fields override the latest profile. If another device has set the goals to 2
      // while the hours were changed to 10 here, goals 2 and 10 hours are sent. Without any
      // profile, everything on the screen is sent, defaults included.
      const newChoices = { ...(latestProfile ? getChoices(latestProfile) : choices), ...changes }
      await saveChoices(newChoices)
      // The chips and the next editing start from this merged profile, so the edits can be dropped
      // right after it. If anything above fails, they are kept and the form stays open for another
      // try.
      setProfile(applyChoices(latestProfile, newChoices, options))
      forget()
      setEditing(false)
      setSaveResult('updateSuccess')
    } catch {
      setSaveResult('saveError')
    }
    // Runs after a failure too, because a request that seems to have failed may still have changed
    // the profile on the server.
    refreshSilently()
  })

  const text = (key: string) => t(`learnerProfileSection:${key}`)
  // Cuts off fractions, so the default of 3.5 hours is shown as 3.
  const formatHours = (count: number, unit: string) =>
    `${Math.trunc(count)} ${text(`sections.weekly.${unit}`)}`

  const weeklyHours = profile?.learner_profile?.weekly_hours
  // Reads the saved profile and not the edited choices, so defaults are never shown as if the
  // learner had chosen them.
  const chipTexts = (block: keyof ProfileOptions | 'weekly') => {
    if (block !== 'weekly') return getChosenOptions(profile)[block].map(nameOf)
    // Zero hours count as no answer, just like a missing number, and lead to the empty text.
    return weeklyHours ? [formatHours(weeklyHours, 'hours')] : []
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
    // Without this key, React would reuse the "cancel" button here. The focus would then stay on the button instead of
    // moving to the heading.
    <Button key="edit" look="secondary" onClick={() => switchEditing(true)}>
      {text('editButton')}
    </Button>
  )

  const notice = saveResult && (
    <Notice kind={saveResult === 'saveError' ? 'error' : 'success'}>{text(saveResult)}</Notice>
  )

  return (
    <SectionFrame headingProps={headingProps} buttons={buttons} notice={notice}>
      <fieldset disabled={saving} className="space-y-6">
        {([...choiceLists, 'weekly'] as const).map((block) => {
          // The block name is part of the translation keys, so a new block needs a title and an
          // empty text under its own name.
          const title = text(`sections.${block}.title`)
          return (
            <div key={block}>
              <h3 className="mb-2 font-semibold text-slate-700">{title}</h3>
              {!editing && (
                <Chips texts={chipTexts(block)} emptyText={text(`sections.${block}.empty`)} />
              )}
              {editing && block === 'weekly' && (
                <SliderField
                  min={1}
                  max={40}
                  label={formatHours(choices.weeklyHours, 'hoursLabel')}
                  value={choices.weeklyHours}
                  onChange={(weeklyHours) => change({ weeklyHours })}
                  marks={[1, 10, 20, 30, 40].map((mark) => text(`sections.weekly.marks.${mark}`))}
                />
              )}
              {editing && block !== 'weekly' && (
                <Tiles
                  label={title}
                  options={options[block]}
                  request={requests[block]}
                  several={allowsSeveralChoices(block)}
                  chosen={choices[block]}
                  onChange={(chosen) => change({ [block]: chosen })}
                  descriptions={allowsSeveralChoices(block) ? undefined : ''}
                />
              )}
            </div>
          )
        })}
      </fieldset>
    </SectionFrame>
  )
}

/**
 * Each text is also the React key of its chip, so the texts of one block must differ from each
 * other.
 */
const Chips = ({ texts, emptyText }: { texts: string[]; emptyText: string }) =>
  texts.length ? (
    <ul className="flex flex-wrap gap-2">
      {texts.map((text) => (
        <li key={text} className="rounded-full bg-orange-100 px-3 py-1 text-sm text-slate-900">
          {text}
        </li>
      ))}
    </ul>
  ) : (
    <p className="text-slate-600">{emptyText}</p>
  )
