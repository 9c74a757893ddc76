import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import type { ListeningSubtitle } from '@/learner/activity-kit/sentences/service'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { SubtitleListModal, SubtitlesSidebar } from '@/learner/activity-kit/sentences/SentenceList'
import { maskSentenceText } from '@/learner/activity-kit/sentences/texts'
import type { ShownTexts } from './shownTexts'

/**
 * The grid of the lessons over sentences: the sentence with its controls, and beside them, where there is
 * room, what helps.
 */
export const SentenceGrid = ({
  className = '',
  children,
}: {
  className?: string
  children: ReactNode
}) => (
  <div
    className={`mx-auto grid w-full max-w-6xl items-start gap-5 px-3 py-4 sm:px-4 lg:grid-cols-[minmax(0,1fr)_20rem] lg:grid-rows-[auto_1fr] lg:py-8 ${className}`}
  >
    {children}
  </div>
)

/** How the sentence stands out from everything around it. */
export const heroText =
  'text-2xl leading-snug font-bold text-balance wrap-anywhere sm:text-4xl sm:leading-snug'

interface Props {
  header: ReactNode
  sentences: ListeningSubtitle[]
  steps: SentenceSteps
  shown: ShownTexts
  isListOpen: boolean
  closeList: () => void
  children: ReactNode
}

/** An exercise with the list of its sentences: beside it where there is room, else in a dialog. */
export function SentenceFrame({
  header,
  sentences,
  steps,
  shown,
  isListOpen,
  closeList,
  children,
}: Props) {
  const { t } = useTranslation()
  const choices = {
    subtitles: sentences,
    completedSubtitles: steps.done,
    showIPA: shown.ipa,
    onToggleIPA: shown.toggleIpa,
    showTextVi: shown.meaning,
    onToggleTextVi: shown.toggleMeaning,
  }
  return (
    <>
      {header}
      <p role="status" className="sr-only">
        {t('standardPages:speaking.sentence', {
          current: steps.position + 1,
          total: sentences.length,
        })}
      </p>
      <SentenceGrid className="grow">
        {/* As tall as the screen on phones, so that a part may put its controls at the bottom. */}
        <div className="flex min-w-0 flex-col gap-5 max-lg:self-stretch">{children}</div>
        <div className="sticky top-20 hidden max-h-[calc(100dvh-7rem)] lg:flex">
          <SubtitlesSidebar
            {...choices}
            currentSubtitleIndex={steps.position}
            onSubtitleSelect={steps.moveTo}
            getMaskedTextForSubtitle={maskSentenceText}
          />
        </div>
      </SentenceGrid>
      <SubtitleListModal
        {...choices}
        isOpen={isListOpen}
        onClose={closeList}
        currentIndex={steps.position}
        onSelectSubtitle={(position) => {
          closeList()
          steps.moveTo(position)
        }}
      />
    </>
  )
}

/** Lines of a guide that explain the keys. */
export const KeyList = ({ lines }: { lines: string[] }) => (
  <ul className="space-y-2">
    {lines.map((line) => (
      <li key={line}>{line}</li>
    ))}
  </ul>
)
