import { AlignJustify, Headphones, Languages, Link2, Link2Off, ListMusic } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import { audioProxyUrl } from '@/api/media'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import type {
  ListeningExercise,
  ListeningSubtitle,
  ListeningVocabulary,
} from '@/learner/activity-kit/sentences/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { WordLookup } from '@/learner/activity-kit/WordLookup'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { PlayerBar, resumePlayback } from '@/ui/PlayerBar'
import { FullSubtitleText } from './FullSubtitleText'
import { ListeningGuide } from './ListeningGuide'
import { keepLineInPlace, SyncedSubtitleList } from './SyncedSubtitleList'
import { useLeaveGuard } from './useLeaveGuard'

interface Props {
  exercise: ListeningExercise
  subtitles: ListeningSubtitle[]
  vocabularies: ListeningVocabulary[]
  /** The word whose dictionary card is open. */
  openWord: Vocabulary | null
  setOpenWord: (word: Vocabulary | null) => void
  /** Called when the recording has played to its end. */
  onEnd: () => void
}

/** Plays a recording with its subtitles. */
export function Listening({
  exercise,
  subtitles,
  vocabularies,
  openWord,
  setOpenWord,
  onEnd,
}: Props) {
  const { t } = useTranslation()
  const player = useRef<HTMLAudioElement>(null)
  const text = useRef<HTMLDivElement>(null)
  const footer = useRef<HTMLElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  const [time, setTime] = useState(0)
  const [isSlow, setSlow] = useState(false)
  const [showTranslation, setShowTranslation] = useState(false)
  const [isFullText, setFullText] = useState(subtitles.length === 0)
  const [isSynced, setSynced] = useState(true)
  const [isPausedByWord, setPausedByWord] = useState(false)
  const [isExitDialogOpen, setExitDialogOpen] = useState(false)

  const askToLeave = () => {
    player.current?.pause()
    setPausedByWord(false)
    setOpenWord(null)
    setExitDialogOpen(true)
  }
  const leavePage = useLeaveGuard(isPlaying || isPausedByWord, askToLeave, () =>
    player.current?.pause(),
  )

  const showWord = (clicked: string) => {
    const isClicked = ({ vocabulary }: ListeningVocabulary) =>
      vocabulary?.word?.toLowerCase() === clicked.toLowerCase()
    const word = vocabularies.find(isClicked)?.vocabulary
    if (!word) return
    setPausedByWord(isPlaying)
    player.current?.pause()
    setOpenWord(word)
  }
  const closeWord = () => {
    setOpenWord(null)
    setPausedByWord(false)
    if (isPausedByWord) resumePlayback(player.current!)
  }
  const playSubtitle = ({ start_time }: ListeningSubtitle) => {
    // A generated line can start after the end of the recording, which would complete the lesson.
    if (!player.current || start_time >= player.current.duration) return
    player.current.currentTime = start_time
    if (!isPlaying) resumePlayback(player.current)
  }

  const TextIcon = isFullText ? AlignJustify : ListMusic
  const LinkIcon = isSynced ? Link2 : Link2Off
  return (
    <>
      <ActivityHeader
        title={exercise.translations?.title || exercise.title || t('standardPages:listening.title')}
        onBackClick={() => (isPlaying ? askToLeave() : leavePage(addresses.lessons))}
        lessonId={exercise.lesson_id}
        guide={{
          title: t('standardPages:listening.guideTitle'),
          content: <ListeningGuide />,
          closeLabel: t('standardPages:listening.understood'),
        }}
      />
      <div ref={text} className="mx-auto w-full max-w-3xl grow px-3 pt-5 pb-52 sm:px-4 zoomed:pb-5">
        {isFullText ? (
          <FullSubtitleText
            data={exercise}
            showTranslation={showTranslation}
            subtitleSync={isSynced}
            onVocabularyClick={showWord}
          />
        ) : subtitles.length > 0 ? (
          <SyncedSubtitleList
            subtitles={subtitles}
            vocabularies={vocabularies}
            currentTime={time}
            showTranslation={showTranslation}
            subtitleSync={isSynced}
            onSubtitleClick={playSubtitle}
            onVocabularyClick={showWord}
          />
        ) : (
          <p className="flex flex-col items-center gap-3 py-16 text-slate-600">
            <Headphones aria-hidden className="size-12" />
            {t(
              isPlaying
                ? 'standardPages:listening.currentlyListening'
                : 'standardPages:listening.pressPlay',
            )}
          </p>
        )}
      </div>

      <footer
        ref={footer}
        className="fixed inset-x-0 bottom-0 z-20 border-t border-line bg-white px-bar pt-2 pb-[max(0.75rem,env(safe-area-inset-bottom))] zoomed:static"
      >
        <div className="mx-auto flex max-w-3xl flex-col gap-2 sideways:flex-row sideways:items-center sideways:gap-6">
          <div className="flex justify-center gap-2">
            <Switch
              isOn={isSlow}
              labelKeys={{ off: 'slowSpeed', on: 'normalSpeed' }}
              onChange={setSlow}
            >
              {isSlow ? '0.75x' : '1.0x'}
            </Switch>
            <Switch
              isOn={showTranslation}
              labelKeys={{ off: 'vietnameseSubtitle', on: 'englishSubtitle' }}
              onChange={(isOn) =>
                keepLineInPlace(text.current!, footer.current!, () => setShowTranslation(isOn))
              }
            >
              <Languages aria-hidden className="size-5" />
            </Switch>
            <Switch
              isOn={isFullText}
              labelKeys={{ off: 'fullSubtitles', on: 'syncSubtitles' }}
              onChange={setFullText}
            >
              <TextIcon aria-hidden className="size-5" />
            </Switch>
            <Switch
              isOn={isSynced}
              labelKeys={{ off: 'syncOff', on: 'syncOn' }}
              onChange={setSynced}
            >
              <LinkIcon aria-hidden className="size-5" />
            </Switch>
          </div>
          <PlayerBar
            ref={player}
            className="grow"
            src={exercise.audio ? audioProxyUrl(exercise.audio) : ''}
            speed={isSlow ? 0.75 : 1}
            jumps={{ back: 5, forward: 15 }}
            onPlay={() => setPlaying(true)}
            onPause={() => setPlaying(false)}
            onTimeUpdate={(seconds) => Number.isFinite(seconds) && setTime(seconds)}
            onEnded={() => {
              setPlaying(false)
              setPausedByWord(false)
              onEnd()
            }}
          />
        </div>
      </footer>

      {openWord && <WordLookup word={openWord.word ?? ''} card={openWord} onClose={closeWord} />}
      <Dialog
        open={isExitDialogOpen}
        title={t('standardPages:listening.exitQuestion')}
        closeLabel={t('common:close')}
        onClose={() => setExitDialogOpen(false)}
        footer={
          <>
            <Button
              onClick={() => {
                setExitDialogOpen(false)
                resumePlayback(player.current!)
              }}
            >
              {t('standardPages:listening.continueLearning')}
            </Button>
            <Button look="secondary" onClick={() => leavePage(addresses.lessons)}>
              {t('standardPages:listening.stopLearning')}
            </Button>
          </>
        }
      >
        {t('standardPages:listening.exitMessage')}
      </Dialog>
    </>
  )
}

interface SwitchProps {
  isOn: boolean
  /** Translation keys of the label while the switch is off and on. The label says what a press does. */
  labelKeys: { off: string; on: string }
  onChange: (isOn: boolean) => void
  children: ReactNode
}

function Switch({ isOn, labelKeys, onChange, children }: SwitchProps) {
  const { t } = useTranslation()
  const label = t(`standardPages:listening.${isOn ? labelKeys.on : labelKeys.off}`)
  const isTextButton = typeof children === 'string'
  return (
    <button
      type="button"
      // A button that shows text needs no other accessible name.
      aria-label={isTextButton ? undefined : label}
      title={label}
      onClick={() => onChange(!isOn)}
      className={`inline-flex min-h-10 min-w-14 items-center justify-center rounded-full border px-3 text-sm font-semibold ${
        isOn ? 'border-brand bg-orange-100 text-link' : 'border-line hover:bg-slate-100'
      }`}
    >
      {children}
    </button>
  )
}
