import { useTranslation } from '@/i18n'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { Button } from '@/ui/Button'

interface Props {
  /** Which activity's texts they show. */
  texts: 'writing' | 'speaking'
  steps: SentenceSteps
}

export function PreviousButton({ texts, steps }: Props) {
  const { t } = useTranslation()
  return (
    <Button
      look="secondary"
      className="px-2.5! text-sm"
      title={t(`standardPages:${texts}.previousShortcut`)}
      disabled={steps.isFirst}
      onClick={steps.previous}
    >
      {t(`standardPages:${texts}.previous`)}
    </Button>
  )
}

/** Once the learner has earned going on, it stands out, and after the last sentence it ends the lesson. */
export function NextButton({ texts, steps, mayGoOn }: Props & { mayGoOn: boolean }) {
  const { t } = useTranslation()
  const going = steps.isLast ? 'complete' : 'nextSentence'
  return (
    <Button
      look={mayGoOn ? 'primary' : 'secondary'}
      className="px-2.5! text-sm"
      title={t(`standardPages:${texts}.nextShortcut`)}
      disabled={mayGoOn ? steps.isEnding : steps.isLast}
      onClick={mayGoOn ? steps.goOn : steps.next}
    >
      {t(`standardPages:${texts}.${mayGoOn ? going : 'next'}`)}
    </Button>
  )
}
