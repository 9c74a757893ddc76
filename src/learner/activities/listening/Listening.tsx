import { AlignJustify, Headphones, Languages, Link2, Link2Off, ListMusic } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { audioProxyUrl } from '@/api/media'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import type {
  ListeningExercise,
  ListeningSubtitle,
  ListeningVocabulary,
} from '@/learner/activity-kit/sentences/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { VocabularyPopup } from '@/learner/activity-kit/VocabularyPopup'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { PlayerBar } from '@/ui/PlayerBar'
import { FullSubtitleText } from './FullSubtitleText'
import { ListeningGuide } from './ListeningGuide'
import { SyncedSubtitleList } from './SyncedSubtitleList'
import { useLeaveGuard } from './useLeaveGuard'

interface Props {
  exercise: ListeningExercise
  subtitles: ListeningSubtitle[]
  vocabularies: ListeningVocabulary[]
  /** The recording has played to its end. */
  onEnd: () => void
}

/** One run through a recording with its texts. */
export function Listening({ exercise, subtitles, vocabularies, onEnd }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const player = useRef<HTMLAudioElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  const [time, setTime] = useState(0)
  const [speed, setSpeed] = useState(1)
  const [showTranslation, setShowTranslation] = useState(false)
  const [isFullText, setFullText] = useState(subtitles.length === 0)
  const [isSynced, setSynced] = useState(true)
  const [word, setWord] = useState<Vocabulary | null>(null)
  const [isLeaving, setLeaving] = useState(false)

  const play = () =>
    player.current?.play().catch((error: unknown) => console.error('Error playing audio:', error))
  const askToLeave = () => {
    player.current?.pause()
    setLeaving(true)
  }
  useLeaveGuard(isPlaying, askToLeave, () => player.current?.pause())

  const showWord = (clicked: string) => {
    const text = clicked.toLowerCase()
    const entry = vocabularies.find(({ vocabulary }) => vocabulary?.word.toLowerCase() === text)
    if (entry?.vocabulary) setWord(entry.vocabulary)
  }
  const seek = ({ start_time }: ListeningSubtitle) => {
    if (!player.current) return
    player.current.currentTime = start_time
    if (!isPlaying) void play()
  }

  return (
    <>
      <ActivityHeader
        title={exercise.translations?.title || exercise.title || t('standardPages:listening.title')}
        onBackClick={() => (isPlaying ? askToLeave() : void navigate(addresses.lessons))}
        lessonId={exercise.lesson_id}
        guide={{
          title: t('standardPages:listening.guideTitle'),
          content: <ListeningGuide />,
          close: t('standardPages:listening.understood'),
        }}
      />
      <div className="mx-auto w-full max-w-3xl grow px-3 pt-5 pb-52 sm:px-4">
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
            onSubtitleClick={seek}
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

      <footer className="fixed inset-x-0 bottom-0 z-20 border-t border-line bg-white px-3 pt-2 pb-[max(0.75rem,env(safe-area-inset-bottom))]">
        <div className="mx-auto max-w-3xl space-y-2">
          <div className="flex justify-center gap-2">
            <Control
              isOn={speed !== 1}
              label={t(
                speed === 1
                  ? 'standardPages:listening.slowSpeed'
                  : 'standardPages:listening.normalSpeed',
              )}
              onClick={() => setSpeed(speed === 1 ? 0.75 : 1)}
            >
              {speed === 1 ? '1.0x' : '0.75x'}
            </Control>
            <Control
              isOn={showTranslation}
              label={t(
                showTranslation
                  ? 'standardPages:listening.englishSubtitle'
                  : 'standardPages:listening.vietnameseSubtitle',
              )}
              onClick={() => setShowTranslation(!showTranslation)}
            >
              <Languages aria-hidden className="size-5" />
            </Control>
            <Control
              isOn={isFullText}
              label={t(
                isFullText
                  ? 'standardPages:listening.syncSubtitles'
                  : 'standardPages:listening.fullSubtitles',
              )}
              onClick={() => setFullText(!isFullText)}
            >
              {isFullText ? (
                <AlignJustify aria-hidden className="size-5" />
              ) : (
                <ListMusic aria-hidden className="size-5" />
              )}
            </Control>
            <Control
              isOn={isSynced}
              label={t(
                isSynced ? 'standardPages:listening.syncOn' : 'standardPages:listening.syncOff',
              )}
              onClick={() => setSynced(!isSynced)}
            >
              {isSynced ? (
                <Link2 aria-hidden className="size-5" />
              ) : (
                <Link2Off aria-hidden className="size-5" />
              )}
            </Control>
          </div>
          <PlayerBar
            ref={player}
            src={exercise.audio ? audioProxyUrl(exercise.audio) : ''}
            speed={speed}
            jumps={{ back: 5, forward: 15 }}
            onPlay={() => setPlaying(true)}
            onPause={() => setPlaying(false)}
            onTimeUpdate={(seconds) => Number.isFinite(seconds) && setTime(seconds)}
            onEnded={() => {
              setPlaying(false)
              onEnd()
            }}
          />
        </div>
      </footer>

      <VocabularyPopup isVisible={word !== null} vocabulary={word} onClose={() => setWord(null)} />
      <Dialog
        open={isLeaving}
        title={t('standardPages:listening.exitQuestion')}
        closeLabel={t('common:close')}
        onClose={() => setLeaving(false)}
        footer={
          <>
            <Button look="secondary" onClick={() => void navigate(addresses.lessons)}>
              {t('standardPages:listening.stopLearning')}
            </Button>
            <Button
              onClick={() => {
                setLeaving(false)
                void play()
              }}
            >
              {t('standardPages:listening.continueLearning')}
            </Button>
          </>
        }
      >
        {t('standardPages:listening.exitMessage')}
      </Dialog>
    </>
  )
}

const Control = (props: {
  isOn: boolean
  label: string
  onClick: () => void
  children: ReactNode
}) => (
  <button
    type="button"
    // A text on the button is its name already.
    aria-label={typeof props.children === 'string' ? undefined : props.label}
    title={props.label}
    onClick={props.onClick}
    className={`inline-flex min-h-10 min-w-14 items-center justify-center rounded-full border px-3 text-sm font-semibold ${
      props.isOn ? 'border-brand bg-orange-100 text-link' : 'border-line hover:bg-slate-100'
    }`}
  >
    {props.children}
  </button>
)
