/*
 * Lets the learner choose learning types and a number of days for a new checklist plan. The dialog
 * keeps no copy of the plan: each click or slider move builds a new plan object, hands it to the
 * page through `onChange`, and shows the result when the page passes it back. Submitting the form
 * only signals the page, which already has the current plan.
 */
import { addDays } from 'date-fns'
import { Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { dateLanguage } from '@/i18n'
import { type ChecklistPlan, getChecklistCategoryClasses } from '@/session/checklists'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Form } from '@/ui/Form'
import { SliderField } from '@/ui/SliderField'
import { useNow } from '@/ui/useNow'

/**
 * The order matters twice: it is the order of the buttons, and the first six are chosen by
 * default. Each name also completes a translation key such as `types.exam`.
 */
const types = [
  'vocabulary',
  'sentence',
  'listening',
  'conversation',
  'task',
  'review',
  'exam',
  'story',
]

/**
 * Chooses "vocabulary" to "review" and leaves out "exam" and "story". The days must stay within
 * the slider's range of 7 to 90.
 */
export const defaultPlan: ChecklistPlan = { types: types.slice(0, 6), days: 30 }

/** Uses the Gregorian calendar for Thai, too, where the default is the Buddhist one. */
const formatDay = (date: Date) => {
  // With the Buddhist calendar, the year 2026 would appear as 2569.
  const language = dateLanguage()
  return date.toLocaleDateString(language === 'th' ? 'th-TH-u-ca-gregory' : language)
}

/**
 * Shows the first and last day of the plan. With 30 days, a plan opened on 5 January ends on 4
 * February.
 */
function PlanPeriod({ days }: { days: number }) {
  const today = useNow()
  return (
    <p className="mt-4 flex justify-between rounded-xl bg-slate-50 px-4 py-2 text-sm font-medium">
      <span>{formatDay(today)}</span>
      <span aria-hidden>→</span>
      <span>{formatDay(addDays(today, days))}</span>
    </p>
  )
}

interface ChecklistPlanModalProps {
  isOpen: boolean
  onClose: () => void
  /** Stored by the page, so that a reopened dialog shows the same choices. */
  plan: ChecklistPlan
  /**
   * Receives a complete plan, not just the changed part, because the page replaces its state with
   * it.
   */
  onChange: (plan: ChecklistPlan) => void
  onSubmit: () => void
}

export function ChecklistPlanModal({
  isOpen,
  onClose,
  plan,
  onChange,
  onSubmit,
}: ChecklistPlanModalProps) {
  const { t } = useTranslation()
  const text = (key: string) => t(`standardPages:checklist.${key}`)

  // Removes the type, then compares lengths to learn whether it was there. With "task" and "exam"
  // chosen, toggling "task" leaves one of two, so the shorter list is kept. Toggling "story"
  // leaves both, so it is appended.
  const toggleType = (type: string) => {
    const otherTypes = plan.types.filter((chosenType) => chosenType !== type)
    const isChosen = otherTypes.length < plan.types.length
    onChange({ ...plan, types: isChosen ? otherTypes : [...otherTypes, type] })
  }

  // The submit button is passed in the footer, apart from the form, so its `form` attribute has to
  // match the form's id. It is disabled while no type is chosen, so an empty plan can't be
  // submitted with it.
  return (
    <Dialog
      open={isOpen}
      onClose={onClose}
      title={text('createChecklistTitle')}
      closeLabel={text('cancel')}
      width="max-w-lg"
      footer={
        <>
          <Button look="secondary" onClick={onClose}>
            {text('cancel')}
          </Button>
          <Button type="submit" form="checklist-plan" disabled={plan.types.length === 0}>
            <Plus aria-hidden className="size-5" />
            {text('createPlanButton')}
          </Button>
        </>
      }
    >
      <Form id="checklist-plan" onSubmit={onSubmit} className="space-y-6">
        <div
          role="group"
          aria-label={text('selectLearningTypes')}
          className="grid grid-cols-2 gap-3"
        >
          {types.map((type) => {
            const isChosen = plan.types.includes(type)
            // `type="button"` is needed inside the form, where a plain button would submit the
            // plan on every choice.
            return (
              <button
                key={type}
                type="button"
                aria-pressed={isChosen}
                onClick={() => toggleType(type)}
                className={`flex min-h-12 items-center justify-between gap-2 rounded-xl border-2 px-3 py-2 text-left text-sm font-medium ${isChosen ? `border-brand ${getChecklistCategoryClasses(type)}` : 'border-line hover:bg-slate-100'}`}
              >
                {text(`types.${type}`)}
                <span
                  className={`size-3 shrink-0 rounded-full border ${isChosen ? 'border-brand-strong bg-brand-strong' : 'border-field'}`}
                />
              </button>
            )
          })}
        </div>
        <div>
          <SliderField
            label={
              <>
                {text('planningDays')}{' '}
                <b>
                  {plan.days} {text('days')}
                </b>
              </>
            }
            value={plan.days}
            min={7}
            max={90}
            onChange={(days) => onChange({ ...plan, days })}
            marks={['daysLabel7', 'daysLabel30', 'daysLabel60', 'daysLabel90'].map(text)}
          />
          <PlanPeriod days={plan.days} />
        </div>
      </Form>
    </Dialog>
  )
}
