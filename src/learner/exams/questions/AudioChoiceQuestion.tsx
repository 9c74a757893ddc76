import { ChoiceQuestion } from './ChoiceQuestion'
import { PlayButton, useClips } from './sounds'
import type { QuestionProps } from './useAnswer'

export function AudioChoiceQuestion(props: QuestionProps) {
  const { audio_path } = props.question
  const clips = useClips()
  return (
    <ChoiceQuestion {...props} instruction="Nghe âm thanh và chọn đáp án đúng">
      {audio_path && (
        <div className="flex justify-center">
          <PlayButton
            isLarge
            isPlaying={clips.playing === audio_path}
            label="Nghe âm thanh"
            onClick={() => clips.toggle(audio_path)}
          />
        </div>
      )}
    </ChoiceQuestion>
  )
}
