import { type ReactNode, useState } from 'react'
import type { ListeningSubtitle } from '@/learner/activity-kit/sentences/service'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { SubtitleListModal, SubtitlesSidebar } from '@/learner/activity-kit/sentences/SentenceList'
import { maskSentenceText } from '@/learner/activity-kit/sentences/texts'

/** Which lines the sentence lists show beside the sentence; they outlast a retry. */
export function useShownTexts() {
  const [ipa, setIpa] = useState(true)
  const [meaning, setMeaning] = useState(true)
  return {
    ipa,
    meaning,
    toggleIpa: () => setIpa(!ipa),
    toggleMeaning: () => setMeaning(!meaning),
  }
}

export type ShownTexts = ReturnType<typeof useShownTexts>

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
      <div className="flex grow items-start gap-6 px-3 py-5 sm:px-4">
        <div className="mx-auto w-full max-w-2xl min-w-0 space-y-5">{children}</div>
        <div className="sticky top-20 hidden max-h-[calc(100dvh-7rem)] w-80 shrink-0 lg:flex">
          <SubtitlesSidebar
            {...choices}
            currentSubtitleIndex={steps.position}
            onSubtitleSelect={steps.moveTo}
            getMaskedTextForSubtitle={maskSentenceText}
          />
        </div>
      </div>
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
