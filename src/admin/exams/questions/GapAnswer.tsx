import { type ExamQuestion, type ExamQuestionOption, questionKind } from '@/records/exam'

interface GapAnswerProps extends Pick<ExamQuestion, 'content' | 'metadata'> {
  type: string
  options: Pick<ExamQuestionOption, 'content' | 'is_correct'>[]
}

/**
 * Shows what learners have to write into the gap of a question. The question's text contains the missing word, but authors
 * often type a gap such as "____" in its place.
 */
export function GapAnswer({ type, content, metadata, options }: GapAnswerProps) {
  const position = metadata?.blank_position
  if (questionKind(type)?.task !== 'write' || position == null || !content?.trim()) return null
  const correctOptions = options
    .filter(({ is_correct }) => is_correct)
    .map((option) => option.content)
  const answers = [content.split(' ')[position], ...correctOptions].filter((answer) =>
    /[\p{L}\p{N}]/u.test(answer ?? ''),
  )
  return answers.length ? (
    <p className="mt-1 text-sm text-slate-600">Học viên phải điền: {answers.join(' / ')}</p>
  ) : (
    <p className="mt-1 text-sm text-red-700">
      Chỗ trống chưa có đáp án. Hãy viết cả câu, kể cả từ mà học viên phải điền.
    </p>
  )
}
