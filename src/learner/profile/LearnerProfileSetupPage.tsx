/*
 * Leads a new learner through the choice lists and a final slider, and sends nothing until the
 * last button is pressed. A step index selects the question, and the answers to all questions live
 * together in one set of edited fields, so moving back and forth loses none. The option lists feed
 * the preselected answers, which is why a list that loads late can still fill in its question. A
 * failed save leaves the learner on the last question with a message, and a successful one leads
 * to the courses.
 */
import { SliderField } from '@/ui/SliderField'
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '@/i18n'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { useAction } from '@/ui/action'
import { useBackButton } from '@/ui/backButton'
import { Buffalo } from '@/ui/Buffalo'
import { Button, buttonClass } from '@/ui/Button'
import { Notice } from '@/ui/Notice'
import { useNavigateIfOpen } from '@/ui/navigation'
import { Loading } from '@/ui/states'
import { useEditedFields } from '@/ui/useEditedFields'
import {
  type Choices,
  type ProfileOptions,
  choiceLists,
  saveChoices,
  allowsSeveralChoices,
  useProfileOptions,
} from './choices'
import { Tiles } from './Tiles'

/**
 * The order here is the order of the questions and of the numbers in the indicator. Every name
 * except "time" is treated as an option list with tiles, and "time" has to stay last because it
 * shows the button that finishes.
 */
const steps = [...choiceLists, 'time'] as const

/** Asks a new learner five questions, one at a time. All answers are sent together at the end. */
export default function LearnerProfileSetupPage() {
  const { t } = useTranslation()
  const navigateIfOpen = useNavigateIfOpen()
  const { options: loadedOptions, areOptionsLoading, requests } = useProfileOptions()
  // Nobody can finish without a goal and an interest, so the first question offers nothing until both lists have loaded.
  const missingLists = [requests.goals, requests.interests].filter(({ data }) => !data)
  // Emptying the goals also empties their preselection, and that disables the "continue" button.
  // So a learner can't get past the first question while the interests are missing, even if the
  // goals have arrived.
  const options = missingLists.length ? { ...loadedOptions, goals: [] } : loadedOptions
  // The tiles show the state of the first missing list, but get this function for trying again. If
  // goals and interests have both failed, one press reloads both.
  const reloadMissingLists = () => missingLists.forEach((list) => list.reload())
  const heading = useRef<HTMLHeadingElement>(null)
  // An index into the steps, from 0 to 4.
  const [step, setStep] = useState(0)
  // Holds a translation key and not the text itself. Empty means no error.
  const [error, setError] = useState('')

  /** Each question opens with its first answer chosen. */
  const preselect = (list: keyof ProfileOptions) => options[list].slice(0, 1).map(({ id }) => id)
  // The starting values are worked out again on each render, and edits lie on top. If the styles
  // fail at first, the style is an empty list. Once they have loaded with 1 as the first id, it
  // becomes 1 unless the learner has chosen something. The level may stay empty: the "continue"
  // button makes an exception for it, so missing levels don't block the set-up.
  const { values: choices, change } = useEditedFields<Choices>({
    goals: preselect('goals'),
    interests: preselect('interests'),
    style: preselect('style'),
    level: preselect('level'),
    weeklyHours: 3,
  })

  // Doesn't check the range. The callers keep to it: "back" is missing on the first question, and
  // "continue" on the last.
  const goTo = (next: number) => {
    // Renders at once, because the heading must already contain the new question when it gets the
    // focus. With a normal update, the focus would arrive while the old text is still there.
    flushSync(() => setStep(next))
    heading.current?.focus() // makes screen readers read the new question
  }
  // Beyond the first question, the back button goes to the previous question. On the first one it
  // isn't taken over, so the learner can leave the page.
  useBackButton(step > 0, () => goTo(step - 1))

  const [finish, saving] = useAction(async () => {
    // Removes the message of an earlier try, so that it isn't shown while the next one is running.
    setError('')
    try {
      await saveChoices(choices)
      // Reached only after the save has succeeded. A failure skips it and keeps the answers for
      // another try.
      navigateIfOpen(addresses.courses)
    } catch (failure) {
      console.error('Lỗi trong quá trình thiết lập hồ sơ:', failure)
      setError('learnerProfileSetup:saveError')
    }
  })

  if (areOptionsLoading) return <Loading label={t('learnerProfileSetup:loading')} />
  // The index never leaves the list, because the buttons and the back button stop at both ends.
  const question = steps[step]!
  // Serves both as the visible heading and as the label of the tiles or, in other words, of the
  // group of answers.
  const title = t(`learnerProfileSetup:steps.${question}.title`)

  return (
    <div className="mx-auto flex h-dvh w-full max-w-3xl flex-col px-4 zoomed:h-auto">
      <header className="space-y-3 pt-5 pb-4 text-center low:py-3 sideways:grid sideways:grid-cols-2 sideways:items-center sideways:gap-4 sideways:space-y-0">
        <h1 className="text-xl font-bold sm:text-2xl">{t('learnerProfileSetup:title')}</h1>
        <p className="text-slate-600 max-sm:hidden sideways:hidden">
          {t('learnerProfileSetup:subtitle')}
        </p>
        {error && <Notice kind="error">{t(error)}</Notice>}
        <StepIndicator step={step} />
      </header>

      <div className="-mx-4 min-h-0 grow overflow-y-auto px-4 pb-2 zoomed:overflow-visible">
        <section className="rounded-2xl bg-white p-4 shadow-sm sm:p-6 low:p-3">
          <div className="flex items-center gap-4">
            <Buffalo className="w-16 sm:w-24 low:hidden" />
            <div>
              <h2
                ref={heading}
                tabIndex={-1}
                className="text-lg font-semibold outline-none sm:text-xl"
              >
                {title}
              </h2>
              <p className="mt-1 text-slate-600 max-sm:hidden sideways:hidden">
                {t(`learnerProfileSetup:steps.${question}.description`)}
              </p>
            </div>
          </div>
          <div className="mt-5 low:mt-3">
            {question === 'time' ? (
              <SliderField
                min={1}
                max={40}
                label={t('learnerProfileSetup:weeklyHoursLabel', { hours: choices.weeklyHours })}
                value={choices.weeklyHours}
                onChange={(weeklyHours) => change({ weeklyHours })}
                marks={['one', 'ten', 'twenty', 'thirty', 'forty'].map((mark) =>
                  t(`learnerProfileSetup:weeklyHoursMarkers.${mark}`),
                )}
              />
            ) : (
              <Tiles
                key={question}
                label={title}
                options={options[question]}
                request={
                  missingLists[0]
                    ? { ...missingLists[0], reload: reloadMissingLists }
                    : requests[question]
                }
                several={allowsSeveralChoices(question)}
                chosen={choices[question]}
                onChange={(chosen) => change({ [question]: chosen })}
                descriptions="max-sm:hidden sideways:hidden"
              />
            )}
          </div>
        </section>
      </div>

      {/* On a phone that is held sideways, the footer is a single row, with the texts between the buttons. */}
      <footer className="py-3 text-center text-sm sideways:flex sideways:items-center sideways:justify-between">
        <div className="flex justify-between gap-3 sideways:contents sideways:*:last:order-last">
          {step === 0 ? (
            <Link to={addresses.home} className={buttonClass('secondary')}>
              {t('learnerProfileSetup:buttons.skip')}
            </Link>
          ) : (
            <Button look="secondary" onClick={() => goTo(step - 1)}>
              {t('learnerProfileSetup:buttons.back')}
            </Button>
          )}
          {question === 'time' ? (
            <Button disabled={saving} onClick={finish}>
              {t(`learnerProfileSetup:buttons.${saving ? 'saving' : 'finish'}`)}
            </Button>
          ) : (
            <Button
              disabled={question !== 'level' && !choices[question].length}
              onClick={() => goTo(step + 1)}
            >
              {t('learnerProfileSetup:buttons.continue')}
            </Button>
          )}
        </div>
        {/* On the first question, this link is invisible but keeps its space, so that the buttons above never move. */}
        <Link
          to={addresses.home}
          className={`mt-2 inline-block py-1 text-link hover:underline low:mt-0 ${step ? '' : 'invisible'}`}
        >
          {t('learnerProfileSetup:skipQuestion')}
        </Link>
        <p className="mt-2 text-slate-600 italic low:mt-0">{t('learnerProfileSetup:footerNote')}</p>
      </footer>
    </div>
  )
}

/**
 * Numbered circles joined by bars, coloured up to and including the current question. It is
 * display only, so a learner can't jump to a question with it.
 */
const StepIndicator = ({ step }: { step: number }) => (
  <ol className="mx-auto flex max-w-sm items-center sideways:w-full">
    {steps.map((name, i) => {
      // The bar before a circle has the circle's colour. At index 2, the circles 1 to 3 and the
      // two bars between them are coloured, and the rest is grey.
      const colour = i <= step ? 'bg-brand text-ink' : 'bg-slate-200 text-slate-700'
      return (
        <li
          key={name}
          aria-current={i === step ? 'step' : undefined}
          className="flex items-center not-first:grow"
        >
          {i > 0 && <span className={`h-1 grow ${colour}`} />}
          <span
            className={`flex size-8 items-center justify-center rounded-full text-sm font-semibold ${colour}`}
          >
            {i + 1}
          </span>
        </li>
      )
    })}
  </ol>
)
