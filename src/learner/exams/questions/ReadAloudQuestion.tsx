import { useState } from 'react'
import { toFormData } from '@/api/forms'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { usePlainRecorder } from '@/learner/activity-kit/speech/plainRecorder'
import { formatMinutes } from '@/ui/formatMinutes'
import { useObjectUrl } from '@/ui/useObjectUrl'
import type { PronunciationScore } from '../types'
import { QuestionFrame } from './QuestionFrame'
import { Sound } from './sounds'
import { type QuestionProps, useAnswer } from './useAnswerDraft'

export function ReadAloudQuestion(props: QuestionProps) {
  const { question, userAnswer, disabled, onMicrophoneFailure } = props
  const { content, audio_path, metadata } = question
  const [failure, setFailure] = useState<string>()
  const recorder = usePlainRecorder((text) => {
    setFailure(text)
    onMicrophoneFailure?.()
  }, 'Không thể truy cập microphone. Vui lòng kiểm tra quyền trình duyệt.')
  const { isRecording } = recorder
  const work = useAnswer<Blob | null>(props, null, (clip) => {
    if (!clip) return 'Vui lòng ghi âm câu trả lời trước khi gửi'
    // The server takes any format under this name.
    const file = new File([clip], 'recording.wav', { type: 'audio/wav' })
    return toFormData([
      ['audio_answer', file],
      ['language', metadata?.language || null],
    ])
  })
  const clip = work.answer
  const address = useObjectUrl(clip)
  const toggle = async () => {
    if (isRecording) return work.change((await recorder.stop()) ?? clip)
    setFailure(undefined)
    work.change(clip)
    void recorder.start()
  }
  const score = userAnswer?.metadata?.pronunciation_score

  return (
    <QuestionFrame
      {...props}
      work={{ ...work, error: failure ?? work.error }}
      heading="Đọc to"
      instruction="Đọc to văn bản với cách phát âm rõ ràng"
      button={{ label: 'Gửi bản ghi âm', disabled: !clip }}
      verdicts={['Phát âm xuất sắc!', 'Cần cải thiện']}
      extras={
        <>
          {score && <Score {...score} />}
          {userAnswer?.audio_answer_path && (
            <Sound label="Bản ghi âm của bạn:" src={userAnswer.audio_answer_path} />
          )}
          {metadata?.model_audio_path && (
            <Sound label="Cách phát âm mẫu:" src={metadata.model_audio_path} />
          )}
        </>
      }
    >
      <p lang="en" className="rounded-xl bg-blue-50 p-4 text-lg font-medium">
        {content}
      </p>
      {audio_path && <Sound label="Nghe ví dụ:" src={audio_path} />}
      {!disabled && (
        <div className="flex items-center gap-4">
          <RecordButton
            size="medium"
            isListening={isRecording}
            isAnalyzing={false}
            disabled={work.isLocked && !isRecording}
            onToggle={toggle}
          />
          <p role="status">
            {isRecording ? 'Đang ghi âm...' : clip ? 'Ghi âm hoàn tất' : 'Nhấn để bắt đầu ghi âm'}
          </p>
          {isRecording && (
            <span className="tabular-nums">{formatMinutes(recorder.seconds, 2)}</span>
          )}
        </div>
      )}
      {!disabled && address && <Sound label="Xem trước bản ghi âm:" src={address} />}
    </QuestionFrame>
  )
}

const Score = ({ overall, fluency, accuracy, problem_sounds }: PronunciationScore) => (
  <>
    <p className="font-medium">Điểm phát âm:</p>
    <dl className="grid grid-cols-3 gap-2 text-center">
      {Object.entries({ 'Tổng thể': overall, 'Trôi chảy': fluency, 'Chính xác': accuracy }).map(
        ([name, share]) => (
          <div key={name} className="flex flex-col-reverse rounded-lg bg-white p-2">
            <dt className="text-sm">{name}</dt>
            <dd className="text-lg font-bold">{Math.round(share * 100)}%</dd>
          </div>
        ),
      )}
    </dl>
    {problem_sounds && problem_sounds.length > 0 && (
      <>
        <p className="font-medium">Âm cần luyện tập:</p>
        <ul className="flex flex-wrap gap-2">
          {problem_sounds.map((sound) => (
            <li key={sound} className="rounded-full bg-white px-3 py-1 text-sm">
              {sound}
            </li>
          ))}
        </ul>
      </>
    )}
  </>
)
