import type { ExamQuestion } from '@/records/exam'

interface QuestionMediaProps {
  question: ExamQuestion
  labels: { image: string; audio: string }
}

export const QuestionMedia = ({
  question: { image_path, audio_path },
  labels,
}: QuestionMediaProps) => (
  <>
    {image_path && (
      <div>
        <p className="mb-1 text-sm text-slate-600">{labels.image}</p>
        <img src={image_path} alt="Question" className="max-h-48 rounded-xl" />
      </div>
    )}
    {audio_path && (
      <div>
        <p className="mb-1 text-sm text-slate-600">{labels.audio}</p>
        {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- the recorded text is shown beside the player */}
        <audio src={audio_path} controls className="w-full max-w-md">
          Trình duyệt không hỗ trợ audio.
        </audio>
      </div>
    )}
  </>
)
