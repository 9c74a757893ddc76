import { useTranslation } from '@/i18n'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { Button } from '@/ui/Button'

interface Props {
  /** Selects the translations for the button texts. */
  textGroup: 'writing' | 'speaking'
  steps: SentenceSteps
}

export function PreviousButton({ textGroup, steps }: Props) {
  const { t } = useTranslation()
  return (
    <Button
      look="secondary"
      className="px-2.5! text-sm"
      title={t(`standardPages:${textGroup}.previousShortcut`)}
      disabled={steps.isFirst}
      onClick={steps.previous}
    >
      {t(`standardPages:${textGroup}.previous`)}
    </Button>
  )
}

/**
 * Moves to the next sentence. With `canContinue`, the button is highlighted and also ends the lesson after the last
 * sentence.
 */
export function NextButton({ textGroup, steps, canContinue }: Props & { canContinue: boolean }) {
  const { t } = useTranslation()
  const continueKey = steps.isLast ? 'complete' : 'nextSentence'
  return (
    <Button
      look={canContinue ? 'primary' : 'secondary'}
      className="px-2.5! text-sm"
      title={t(`standardPages:${textGroup}.nextShortcut`)}
      disabled={canContinue ? steps.isEnding : steps.isLast}
      onClick={canContinue ? steps.nextOrFinish : steps.next}
    >
      {t(`standardPages:${textGroup}.${canContinue ? continueKey : 'next'}`)}
    </Button>
  )
}
