import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import type { ListeningSubtitle } from '@/learner/activity-kit/sentences/service'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { SubtitleListModal, SubtitlesSidebar } from '@/learner/activity-kit/sentences/SentenceList'
import { maskSentenceText } from '@/learner/activity-kit/sentences/texts'
import type { AnnotationVisibility } from './annotationVisibility'

/** Lays out a sentence lesson: the exercise, with a side column on wide screens. */
export const SentenceGrid = ({
  className = '',
  children,
}: {
  className?: string
  children: ReactNode
}) => (
  <div
    className={`mx-auto grid w-full max-w-6xl items-start gap-5 px-3 py-4 sm:px-4 lg:grid-cols-[minmax(0,1fr)_20rem] lg:grid-rows-[auto_1fr] lg:py-8 low:py-3 ${className}`}
  >
    {children}
  </div>
)

/** CSS classes of the sentence that the learner works on. */
export const sentenceClass =
  'text-2xl leading-snug font-bold text-balance wrap-anywhere sm:text-4xl sm:leading-snug low:text-2xl low:leading-snug'

interface Props {
  header: ReactNode
  sentences: ListeningSubtitle[]
  progress: ExerciseProgress
  annotationVisibility: AnnotationVisibility
  isListOpen: boolean
  closeList: () => void
  children: ReactNode
}

/** Shows an exercise with the list of its sentences: in a side column on wide screens, else in a dialog. */
export function SentenceFrame({
  header,
  sentences,
  progress,
  annotationVisibility,
  isListOpen,
  closeList,
  children,
}: Props) {
  const { t } = useTranslation()
  const listProps = {
    subtitles: sentences,
    completedSubtitles: progress.done,
    showIPA: annotationVisibility.isIpaVisible,
    onToggleIPA: annotationVisibility.toggleIpa,
    showTextVi: annotationVisibility.isMeaningVisible,
    onToggleTextVi: annotationVisibility.toggleMeaning,
  }
  return (
    <>
      {header}
      <p role="status" className="sr-only">
        {t('standardPages:speaking.sentence', {
          current: progress.position + 1,
          total: sentences.length,
        })}
      </p>
      <SentenceGrid className="grow">
        {/* On phones, this column fills the screen, so that an exercise can place its controls at the bottom. */}
        <div className="flex min-w-0 flex-col gap-5 max-lg:self-stretch low:gap-3">{children}</div>
        <div className="sticky top-20 hidden max-h-[calc(100dvh-7rem)] lg:flex low:top-17">
          <SubtitlesSidebar
            {...listProps}
            currentSubtitleIndex={progress.position}
            onSubtitleSelect={progress.moveTo}
            getMaskedTextForSubtitle={maskSentenceText}
          />
        </div>
      </SentenceGrid>
      <SubtitleListModal
        {...listProps}
        isOpen={isListOpen}
        onClose={closeList}
        currentIndex={progress.position}
        onSelectSubtitle={(position) => {
          closeList()
          progress.moveTo(position)
        }}
      />
    </>
  )
}

/** Lists the keyboard shortcuts in the guide of a lesson. */
export const KeyList = ({ lines }: { lines: string[] }) => (
  <ul className="space-y-2">
    {lines.map((line) => (
      <li key={line}>{line}</li>
    ))}
  </ul>
)
