import { useTranslation } from '@/i18n'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { Button } from '@/ui/Button'

interface Props {
  /** Selects the translations for the button texts. */
  textGroup: 'writing' | 'speaking'
  progress: ExerciseProgress
}

export function PreviousButton({ textGroup, progress }: Props) {
  const { t } = useTranslation()
  return (
    <Button
      look="secondary"
      className="px-2.5! text-sm"
      title={t(`standardPages:${textGroup}.previousShortcut`)}
      disabled={progress.isFirst}
      onClick={progress.previous}
    >
      {t(`standardPages:${textGroup}.previous`)}
    </Button>
  )
}

/** Skips the sentence. After an answer, the button is highlighted and can also finish the lesson. */
export function NextButton({ textGroup, progress, isAnswered }: Props & { isAnswered: boolean }) {
  const { t } = useTranslation()
  const text = (key: string) => t(`standardPages:${textGroup}.${key}`)
  const sharedProps = { className: 'px-2.5! text-sm', title: text('nextShortcut') }
  if (!isAnswered) {
    return (
      <Button {...sharedProps} look="secondary" disabled={progress.isLast} onClick={progress.next}>
        {text('next')}
      </Button>
    )
  }
  return (
    <Button {...sharedProps} disabled={progress.isFinishing} onClick={progress.nextOrFinish}>
      {text(progress.isLast ? 'complete' : 'nextSentence')}
    </Button>
  )
}
