import { type ReactNode, useRef, useState } from 'react'
import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import { toArray } from '@/api/responses'
import { buttonClass } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { ProgressBar } from '@/ui/ProgressBar'
import { Card } from './ExamFrame'
import { ExamQuestionView } from './questions/ExamQuestionView'
import type { ExamResult } from './types'

export function ExamResultsView({ result }: { result: ExamResult }) {
  const { exam_id, score, max_score, is_passed } = result
  const answers = toArray(result.answers)
  const correctCount = answers.filter((answer) => answer.is_correct).length
  const examAddress = addressOf('exam', { examId: exam_id })
  return (
    <>
      <header
        className={`rounded-2xl p-5 text-center text-white ${is_passed ? 'bg-green-700' : 'bg-red-700'}`}
      >
        <h1 className="text-2xl font-bold">{is_passed ? 'Chúc mừng!' : 'Kết quả bài thi'}</h1>
        <p>
          {is_passed
            ? 'Bạn đã vượt qua bài thi.'
            : 'Bạn chưa đạt điểm qua môn. Hãy tiếp tục luyện tập!'}
        </p>
      </header>
      <div className="flex flex-wrap gap-2 sm:gap-3">
        <Tile label="Điểm của bạn" detail={`${result.score_percentage ?? 0}%`}>
          {score}/{max_score}
        </Tile>
        <Tile
          label="Câu trả lời đúng"
          detail={`${answers.length && Math.round((correctCount * 100) / answers.length)}%`}
        >
          {correctCount}/{answers.length}
        </Tile>
        <Tile label="Thời gian làm bài" detail="phút">
          {formatClock(result.time_spent ?? 0)}
        </Tile>
      </div>
      {result.exam && (
        <Performance
          percentage={result.score_percentage ?? 0}
          passingScore={result.exam.passing_score}
        />
      )}
      <Review answers={answers} />
      <footer className="flex flex-wrap justify-center gap-3">
        <Link to={examAddress} className={buttonClass('secondary')}>
          Quay lại bài thi
        </Link>
        {/* Both links open the same page on purpose. */}
        {!is_passed && (
          <Link to={examAddress} className={buttonClass()}>
            Thử lại
          </Link>
        )}
      </footer>
    </>
  )
}

const Tile = ({
  label,
  detail,
  children,
}: {
  label: string
  detail: string
  children: ReactNode
}) => (
  <div className="flex-1 rounded-2xl border border-line bg-white p-2 text-center sm:p-4">
    <h2 className="text-sm text-slate-600">{label}</h2>
    <p className="text-xl font-bold whitespace-nowrap sm:text-2xl">{children}</p>
    <p className="text-sm text-slate-600">{detail}</p>
  </div>
)

const Performance = ({
  percentage,
  passingScore,
}: {
  percentage: number
  passingScore: number
}) => (
  <Card title="Hiệu suất">
    <ProgressBar
      percent={percentage}
      className={passingScore - percentage > 0 ? 'bg-red-600' : 'bg-green-600'}
    />
    <p className="flex justify-between text-sm text-slate-600">
      <span>0%</span>
      <span>Điểm qua môn: {passingScore}%</span>
      <span>100%</span>
    </p>
  </Card>
)

function Review({ answers }: { answers: NonNullable<ExamResult['answers']> }) {
  const [selectedId, setSelectedId] = useState<number>()
  const selected = answers.find(({ id }) => id === selectedId) ?? answers[0]
  const answerStart = useRef<HTMLDivElement>(null)
  return (
    <Card title="Xem lại câu trả lời của bạn">
      <div className="grid gap-5 md:grid-cols-[16rem_minmax(0,1fr)] sideways:grid-cols-1">
        {/* The list scrolls by itself, so that the answer stays in view beside it, or below it on phones. */}
        <div className="self-start md:sticky md:top-18 sideways:static">
          <h3 className="mb-2 font-medium">Câu hỏi</h3>
          <ol className="-m-1 max-h-[45svh] space-y-2 overflow-y-auto p-1 md:max-h-[calc(100svh-8rem)] sideways:max-h-[45svh]">
            {answers.map((answer, i) => {
              const { is_correct, question } = answer
              const borderClass =
                answer === selected
                  ? 'border-blue-600 ring-1 ring-blue-600'
                  : is_correct
                    ? 'border-green-300'
                    : 'border-red-300'
              return (
                <li key={answer.id}>
                  <button
                    type="button"
                    aria-pressed={answer === selected}
                    onClick={() => {
                      setSelectedId(answer.id)
                      answerStart.current!.scrollIntoView({ block: 'nearest' })
                    }}
                    className={`flex w-full items-center gap-3 rounded-xl border p-2.5 text-left ${borderClass}`}
                  >
                    <span
                      className={`inline-flex size-7 shrink-0 items-center justify-center rounded-full text-white ${is_correct ? 'bg-green-700' : 'bg-red-700'}`}
                    >
                      {is_correct ? '✓' : '✗'}
                    </span>
                    <span className="min-w-0">
                      <span className="block font-medium">Câu hỏi {i + 1}</span>
                      <span className="block truncate text-sm text-slate-600">
                        {question &&
                          (question.content_from_sentence ||
                            question.content ||
                            `Loại: ${question.type}`)}
                      </span>
                    </span>
                  </button>
                </li>
              )
            })}
          </ol>
        </div>
        <div className="min-w-0">
          {/* The margin keeps room for the first lines of the answer. */}
          <div ref={answerStart} className="scroll-mb-[25svh]" />
          {selected?.question ? (
            <ExamQuestionView
              question={selected.question}
              userAnswer={selected}
              disabled
              onSubmit={() => Promise.resolve()}
            />
          ) : (
            'Chọn một câu hỏi để xem lại'
          )}
        </div>
      </div>
    </Card>
  )
}
