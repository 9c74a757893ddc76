import { useLayoutEffect, useRef } from 'react'
import { toFormData } from '@/api/forms'
import { RecordButton } from '@/learner/activity-kit/speech/RecordButton'
import { usePlainRecorder } from '@/learner/activity-kit/speech/plainRecorder'
import { formatClock } from '@/ui/formatClock'
import { useObjectUrl } from '@/ui/useObjectUrl'
import type { PronunciationScore } from '../types'
import { QuestionFrame } from './QuestionFrame'
import { Sound } from './sounds'
import { type QuestionProps, useAnswerDraft } from './useAnswerDraft'

/** The recordings that learners ended themselves. Others were interrupted and can be incomplete. */
const finishedRecordings = new WeakSet<Blob>()

export function ReadAloudQuestion(props: QuestionProps) {
  const { question, userAnswer, disabled, onMicrophoneFailure, endRecordingRef } = props
  const { content, audio_path, metadata } = question
  const draft = useAnswerDraft<Blob | null>(props, null, (recording) => {
    if (!recording) return 'Vui lòng ghi âm câu trả lời trước khi gửi'
    // The server expects this name and type, but accepts any audio format.
    const file = new File([recording], 'recording.wav', { type: 'audio/wav' })
    return toFormData([
      ['audio_answer', file],
      ['language', metadata?.language || null],
    ])
  })
  const hasPressedStop = useRef(false)
  const recorder = usePlainRecorder({
    onClip(clip) {
      if (hasPressedStop.current) finishedRecordings.add(clip)
      else if (draft.answer && finishedRecordings.has(draft.answer)) return
      draft.replace(clip) // `change` would do nothing while the previous recording is being sent
    },
    onFailure(message) {
      draft.setError(message)
      onMicrophoneFailure?.()
    },
    refusalText: 'Không thể truy cập microphone. Vui lòng kiểm tra quyền trình duyệt.',
  })
  const { isRecording, stop } = recorder
  // If another question opens, the running recording ends and can become the answer. This has to be a layout effect,
  // because the microphone discards the recording in a later one.
  useLayoutEffect(() => {
    // The exam can call `stop` later, too: it waits for a recording that is still ending.
    if (endRecordingRef) endRecordingRef.current = stop
    return () => void stop()
  }, [endRecordingRef, stop])
  const recording = draft.answer
  const recordingUrl = useObjectUrl(recording)
  const toggleRecording = async () => {
    if (isRecording) {
      hasPressedStop.current = true
      await stop()
      hasPressedStop.current = false
    } else {
      draft.setError('')
      void recorder.start()
    }
  }
  const score = userAnswer?.metadata?.pronunciation_score

  return (
    <QuestionFrame
      {...props}
      draft={draft}
      heading="Đọc to"
      instruction="Đọc to văn bản với cách phát âm rõ ràng"
      button={{ label: 'Gửi bản ghi âm', disabled: !recording || recorder.isEnding }}
      verdicts={['Phát âm xuất sắc!', 'Cần cải thiện']}
      extraFeedback={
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
      above={
        <>
          <p lang="en" className="rounded-xl bg-blue-50 p-4 text-lg font-medium">
            {content}
          </p>
          {audio_path && <Sound label="Nghe ví dụ:" src={audio_path} />}
        </>
      }
    >
      {!disabled && (
        <div className="flex items-center gap-4">
          <RecordButton
            size="medium"
            isListening={isRecording}
            isAnalyzing={false}
            disabled={draft.isLocked && !isRecording}
            onToggle={toggleRecording}
          />
          <p role="status">
            {isRecording
              ? 'Đang ghi âm...'
              : recording
                ? 'Ghi âm hoàn tất'
                : 'Nhấn để bắt đầu ghi âm'}
          </p>
          {isRecording && <span className="tabular-nums">{formatClock(recorder.seconds, 2)}</span>}
        </div>
      )}
      {/* To play the previous recording would end the new one. */}
      {!disabled && !isRecording && recordingUrl && (
        <Sound label="Xem trước bản ghi âm:" src={recordingUrl} />
      )}
    </QuestionFrame>
  )
}

const Score = ({ overall, fluency, accuracy, problem_sounds }: PronunciationScore) => (
  <>
    <p className="font-medium">Điểm phát âm:</p>
    <dl className="grid grid-cols-3 gap-2 text-center">
      {Object.entries({ 'Tổng thể': overall, 'Trôi chảy': fluency, 'Chính xác': accuracy }).map(
        ([name, fraction]) => (
          <div key={name} className="flex flex-col-reverse rounded-lg bg-white p-2">
            <dt className="text-sm">{name}</dt>
            <dd className="text-lg font-bold">{Math.round(fraction * 100)}%</dd>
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
