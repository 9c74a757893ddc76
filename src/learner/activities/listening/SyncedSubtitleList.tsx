import { memo, useEffect, useMemo, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { PhraseLine } from '@/learner/activity-kit/PhraseLine'
import type {
  ListeningSubtitle,
  ListeningVocabulary,
} from '@/learner/activity-kit/sentences/service'
import { sentenceMeaning, sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useStableCallback } from '@/ui/action'
import { markWords, createWordPattern } from './markWords'

interface Props {
  /** Sorted by start time. */
  subtitles: ListeningSubtitle[]
  vocabularies?: ListeningVocabulary[]
  /** In seconds. */
  currentTime: number
  showTranslation: boolean
  /**
   * When true, the list follows the recording, and lines and words work as buttons. Otherwise, text can be selected.
   */
  subtitleSync?: boolean
  onSubtitleClick: (subtitle: ListeningSubtitle) => void
  onVocabularyClick: (word: string) => void
}

const visibilityMargin = 40

/**
 * Renders a change that affects the height of all lines, and keeps the current line where it is on the screen. If no
 * line on the screen is current, the one in the middle stays in place, or the first one at the top of the page. `player`
 * covers the bottom of the window.
 */
export function keepLineInPlace(text: Element, player: Element, change: () => void) {
  const bottom = Math.min(window.innerHeight, player.getBoundingClientRect().top)
  const getTop = (line: Element) => line.getBoundingClientRect().top
  const linesOnScreen = [...text.querySelectorAll('li')].filter(
    (line) => getTop(line) > 60 && getTop(line) < bottom,
  )
  const currentLine = linesOnScreen.find((line) => line.matches('[aria-current]'))
  const isAtTop = window.scrollY === 0
  const line = currentLine ?? linesOnScreen[isAtTop ? 0 : Math.floor(linesOnScreen.length / 2)]
  if (!line) return change()
  const oldTop = getTop(line)
  flushSync(change)
  const lowestTop = bottom - line.offsetHeight // so that the player doesn't cover the translation
  window.scrollBy(0, getTop(line) - Math.min(oldTop, lowestTop))
}

const findActiveIndex = (subtitles: ListeningSubtitle[], time: number) =>
  subtitles.findIndex(({ start_time, end_time }) => start_time <= time && time <= end_time)

export function SyncedSubtitleList({
  subtitles,
  vocabularies = [],
  currentTime,
  showTranslation,
  subtitleSync = true,
  onSubtitleClick,
  onVocabularyClick,
}: Props) {
  const list = useRef<HTMLOListElement>(null)
  const pattern = useMemo(() => createWordPattern(vocabularies), [vocabularies])
  const [lastActiveIndex, setLastActiveIndex] = useState(-1)
  const playSubtitle = useStableCallback(onSubtitleClick)
  const showWord = useStableCallback(onVocabularyClick)
  const activeIndex = subtitleSync ? findActiveIndex(subtitles, currentTime) : lastActiveIndex
  if (activeIndex !== lastActiveIndex) setLastActiveIndex(activeIndex)

  useEffect(() => {
    const line = list.current?.children[activeIndex]
    // In such a low window, the player is below the text, so scrolling would move the player out of view.
    const isZoomed = window.matchMedia('(max-height: 17rem)').matches
    if (!subtitleSync || !line || isZoomed) return
    const { top, bottom } = line.getBoundingClientRect()
    // The header (60px) and the player bar (200px) cover the top and bottom of the window.
    const isVisible = top > visibilityMargin + 60 && bottom < window.innerHeight - 200
    if (!isVisible) line.scrollIntoView({ behavior: 'smooth', block: 'center' })
  }, [activeIndex, subtitleSync])

  return (
    <>
      {!subtitleSync && (
        <p lang="vi" className="mb-3 rounded-xl bg-orange-50 p-3 text-sm">
          Đồng bộ phụ đề đã tắt - Click vào câu để chọn
        </p>
      )}
      <ol ref={list} className={subtitleSync ? 'space-y-1 select-none' : 'space-y-1 select-text'}>
        {subtitles.map((subtitle, i) => (
          <SubtitleLine
            key={subtitle.id}
            subtitle={subtitle}
            pattern={pattern}
            isActive={i === activeIndex}
            showTranslation={showTranslation}
            subtitleSync={subtitleSync}
            onSubtitleClick={playSubtitle}
            onVocabularyClick={showWord}
          />
        ))}
      </ol>
    </>
  )
}

interface LineProps extends Pick<
  Props,
  'showTranslation' | 'subtitleSync' | 'onSubtitleClick' | 'onVocabularyClick'
> {
  subtitle: ListeningSubtitle
  /** Matches the words that have a dictionary card. */
  pattern: RegExp | undefined
  isActive: boolean
}

/** Memoized, because the list renders several times a second while the recording plays. */
const SubtitleLine = memo(function SubtitleLine({
  subtitle,
  pattern,
  isActive,
  showTranslation,
  subtitleSync,
  onSubtitleClick,
  onVocabularyClick,
}: LineProps) {
  const text = sentenceText(subtitle)
  return (
    <li
      aria-current={isActive || undefined}
      className="group relative rounded-xl px-3 py-2 aria-[current]:bg-orange-100 aria-[current]:font-semibold"
    >
      {subtitleSync && (
        <button
          type="button"
          lang="en"
          aria-label={text}
          onClick={() => onSubtitleClick(subtitle)}
          className="absolute inset-0 rounded-xl hover:bg-slate-900/5"
        />
      )}
      <p lang="en" className="text-lg">
        {markWords(text, pattern).map(({ text: piece, isWord }, pieceIndex) =>
          isWord && subtitleSync ? (
            <button
              // oxlint-disable-next-line react/no-array-index-key -- the pieces never change their order
              key={pieceIndex}
              type="button"
              title="Click để xem nghĩa"
              onClick={() => onVocabularyClick(piece)}
              className="relative rounded underline decoration-brand-strong underline-offset-4 hover:bg-amber-200"
            >
              {piece}
            </button>
          ) : (
            // oxlint-disable-next-line react/no-array-index-key
            <span key={pieceIndex} className={isWord ? 'underline' : ''}>
              {piece}
            </span>
          ),
        )}
      </p>
      {showTranslation && (
        <PhraseLine {...sentenceMeaning(subtitle)} className="font-normal text-slate-700" />
      )}
    </li>
  )
})
