import { useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { resumePlayback } from '@/ui/PlayerBar'
import { toast } from '@/ui/toast'
import { ChoiceQuestion } from './ChoiceQuestion'
import { PlayButton } from './sounds'
import type { QuestionProps } from './useAnswerDraft'

export function AudioChoiceQuestion(props: QuestionProps) {
  const { audio_path } = props.question
  return (
    <ChoiceQuestion {...props} instruction="Nghe âm thanh và chọn đáp án đúng">
      {audio_path && <LargePlayButton src={audio_path} />}
    </ChoiceQuestion>
  )
}

function LargePlayButton({ src }: { src: string }) {
  const { t } = useTranslation()
  const audio = useRef<HTMLAudioElement>(null)
  const [isPlaying, setPlaying] = useState(false)
  const togglePlayback = () => {
    if (isPlaying) audio.current!.pause()
    else resumePlayback(audio.current!)
  }
  return (
    <div className="flex justify-center">
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- captions would reveal the answer */}
      <audio
        ref={audio}
        src={src}
        onPlay={() => setPlaying(true)}
        onPause={() => setPlaying(false)}
        onError={() => {
          if (isPlaying) toast.error(t('common:player.failed'))
          setPlaying(false)
        }}
      />
      <PlayButton isLarge isPlaying={isPlaying} label="Nghe âm thanh" onClick={togglePlayback} />
    </div>
  )
}
