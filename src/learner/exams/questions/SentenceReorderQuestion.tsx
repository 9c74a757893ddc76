import { Check } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { ExamQuestionOption } from '@/records/exam'
import { Loading } from '@/ui/states'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { QuestionFrame } from './QuestionFrame'
import { type QuestionProps, useAnswer } from './useAnswerDraft'

export function SentenceReorderQuestion(props: QuestionProps) {
  const { question, userAnswer, disabled } = props
  const options = question.options ?? []
  const tile = (id: unknown) => options.find((option) => String(option.id) === String(id))
  const tiles = (ids: unknown[]) => ids.flatMap((id) => tile(id) ?? [])

  const given = userAnswer?.selected_options
  const start = {
    line: given ? tiles(given) : [],
    available: given ? [] : options,
  }
  const work = useAnswer(props, start, ({ line }) => ({
    selected_options: line.map(({ id }) => id),
  }))
  const { line, available } = work.answer
  const put = (line: ExamQuestionOption[], available: ExamQuestionOption[]) =>
    work.change({ line, available })
  const without = (tiles: ExamQuestionOption[], moved: ExamQuestionOption) =>
    tiles.filter((other) => other !== moved)

  const check = useRef<HTMLButtonElement>(null)
  const isFull = !available.length
  // The last tile has taken the focus along out of its band.
  useEffect(() => {
    if (isFull && document.activeElement === document.body) check.current?.focus()
  }, [isFull])

  if (!line.length && isFull) {
    return (
      <Loading
        label={
          <>
            <p>Đang tải các mục câu hỏi...</p>
            <p>Vui lòng đợi trong khi chúng tôi chuẩn bị bài tập của bạn</p>
          </>
        }
      />
    )
  }
  return (
    <QuestionFrame
      {...props}
      work={work}
      instruction="Nhấn các từ theo thứ tự đúng để tạo thành câu hoàn chỉnh"
      hasMedia
      button={{
        ref: check,
        label: <>{isFull && <Check aria-hidden className="size-5" />} Kiểm tra</>,
        busy: 'Đang kiểm tra...',
        disabled: !isFull,
      }}
      extras={
        !userAnswer?.is_correct &&
        question.metadata?.original_sentence && (
          <>
            <p className="font-medium">Câu đúng:</p>
            <p lang="en">{question.metadata.original_sentence}</p>
          </>
        )
      }
    >
      <Tiles
        label="Câu của bạn"
        tiles={line}
        look="bg-blue-600 text-white"
        disabled={disabled}
        onPress={(moved) => put(without(line, moved), [...available, moved])}
      />
      <h3 className="font-medium">Từ có sẵn:</h3>
      <Tiles
        label="Từ có sẵn"
        tiles={available}
        look="border border-field bg-white"
        disabled={disabled}
        onPress={(moved) => put([...line, moved], without(available, moved))}
      />
    </QuestionFrame>
  )
}

interface TilesProps {
  label: string
  tiles: ExamQuestionOption[]
  look: string
  disabled?: boolean
  onPress: (tile: ExamQuestionOption) => void
}

function Tiles({ label, tiles, look, disabled, onPress }: TilesProps) {
  const band = useRef<HTMLUListElement>(null)
  useRestoredFocus(band)
  return (
    <ul
      ref={band}
      aria-label={label}
      className="flex min-h-16 flex-wrap gap-2 rounded-xl border border-dashed border-field bg-slate-50 p-2.5"
    >
      {tiles.map((tile) => (
        <li key={tile.id}>
          <button
            type="button"
            lang="en"
            disabled={disabled}
            onClick={() => onPress(tile)}
            className={`min-h-11 rounded-lg px-3 font-medium ${look}`}
          >
            {tile.content}
          </button>
        </li>
      ))}
    </ul>
  )
}
