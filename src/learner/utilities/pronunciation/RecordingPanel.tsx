/*
 * Takes the learner from recording to playback to an analysis. The recorder hook supplies the
 * clip, its address and the running seconds; once a clip exists, the listen and analyze buttons
 * appear. Listening drives one audio element without controls, whose events reset isPlaying.
 * Analyzing waits a fixed time, then stores an example analysis, which AnalysisPanel shows below.
 */
import { LoaderCircle, Mic, Square } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { usePlainRecorder } from '@/learner/activity-kit/speech/plainRecorder'
import { useAction, wait } from '@/ui/action'
import { Button } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { AnalysisPanel } from './AnalysisPanel'
import { type PronunciationAnalysis, createExampleAnalysis } from './analysis'

const analysisTime = 2000

/** Records the learner reading the text, and shows an analysis. The recording stays on the device. */
export function RecordingPanel({ text }: { text: string }) {
  const { t } = useTranslation()
  const recorder = usePlainRecorder({ onFailure: (message) => window.alert(message) })
  // The audio element is rendered unconditionally, so the ref is filled before any click;
  // playRecording relies on that for its non-null assertion.
  const player = useRef<HTMLAudioElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  // Undefined until the first analysis. A later one replaces it, and changing the text leaves it
  // on display.
  const [analysis, setAnalysis] = useState<PronunciationAnalysis>()

  const playRecording = () => {
    // Set before play() so that the button is disabled right away. If play() is refused, the catch
    // undoes it. Otherwise the element's pause event resets it, which browsers also fire at the
    // natural end of a recording; an error or a changed source resets it too.
    setPlaying(true)
    player.current!.play().catch((error: unknown) => {
      console.error('Error playing audio:', error)
      setPlaying(false)
    })
  }
  const [analyze, isAnalyzing] = useAction(async () => {
    // The text can be empty here: the learner may record, then clear the custom text, and the
    // analyze button stays on screen as long as there is a clip.
    if (!text) return window.alert(t('utilities:pronunciationTrainer.custom.hint'))
    await wait(analysisTime)
    setAnalysis(createExampleAnalysis())
  })

  const { isRecording } = recorder
  // Recording is tested first, because the text can be cleared during a recording. The status then
  // stays "recording", and the button stays enabled so that the recording can still be stopped.
  const status = isRecording ? 'recording' : text ? 'ready' : 'disabled'
  const RecordIcon = isRecording ? Square : Mic
  return (
    <>
      <section className="flex flex-col items-center gap-3 rounded-2xl bg-white p-5 text-center shadow-sm sideways:flex-row sideways:flex-wrap sideways:justify-center sideways:p-3">
        <h2 className="text-lg font-semibold">
          {t('utilities:pronunciationTrainer.recording.title')}
        </h2>
        <button
          type="button"
          aria-label={t(
            isRecording ? 'speechRecognition:stopRecording' : 'speechRecognition:startRecording',
          )}
          disabled={!text && !isRecording}
          onClick={isRecording ? recorder.stop : recorder.start}
          className={`flex size-20 items-center justify-center rounded-full text-white disabled:cursor-not-allowed disabled:opacity-55 low:size-16 ${isRecording ? 'animate-pulse bg-red-700' : 'bg-blue-700 hover:bg-blue-800'}`}
        >
          <RecordIcon aria-hidden className="size-8" />
        </button>
        {isRecording && (
          <p className="text-xl font-semibold tabular-nums">{formatClock(recorder.seconds)}</p>
        )}
        <p role="status" className="text-slate-600">
          {t(`utilities:pronunciationTrainer.recording.${status}`)}
        </p>
        {recorder.clip && (
          <div className="flex flex-wrap justify-center gap-3">
            <Button look="secondary" disabled={isPlaying || isRecording} onClick={playRecording}>
              {t(
                isPlaying
                  ? 'utilities:pronunciationTrainer.playback.playing'
                  : 'utilities:pronunciationTrainer.playback.listen',
              )}
            </Button>
            <Button disabled={isAnalyzing} onClick={analyze}>
              {isAnalyzing && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
              {t(
                isAnalyzing
                  ? 'utilities:pronunciationTrainer.playback.analyzing'
                  : 'utilities:pronunciationTrainer.playback.analyze',
              )}
            </Button>
          </div>
        )}
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- learners hear themselves read a text in sight */}
        <audio
          ref={player}
          src={recorder.address}
          onPause={() => setPlaying(false)}
          onError={() => setPlaying(false)}
          onEmptied={() => setPlaying(false)}
        />
      </section>
      {analysis && <AnalysisPanel analysis={analysis} />}
    </>
  )
}
