import { Check } from 'lucide-react'
import { useEffect, useRef } from 'react'
import type { ExamQuestionOption } from '@/records/exam'
import { Loading } from '@/ui/states'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { getOptions } from './answerable'
import { QuestionFrame, Warning } from './QuestionFrame'
import { type QuestionProps, useAnswerDraft } from './useAnswerDraft'

export function SentenceReorderQuestion(props: QuestionProps) {
  const { question, userAnswer, disabled } = props
  const options = getOptions(question)
  const findTile = (id: unknown) => options.find((option) => String(option.id) === String(id))
  const findTiles = (ids: unknown[]) => ids.flatMap((id) => findTile(id) ?? [])

  const submittedIds = userAnswer?.selected_options
  const initialAnswer = {
    line: submittedIds ? findTiles(submittedIds) : [],
    available: submittedIds ? [] : options,
  }
  const draft = useAnswerDraft(props, initialAnswer, ({ line, available }) =>
    available.length
      ? 'Vui lòng chọn từ để tạo thành câu.'
      : { selected_options: line.map(({ id }) => id) },
  )
  const { line, available } = draft.answer
  const changeTiles = (line: ExamQuestionOption[], available: ExamQuestionOption[]) =>
    draft.change({ line, available })
  const removeTile = (tiles: ExamQuestionOption[], removedTile: ExamQuestionOption) =>
    tiles.filter((other) => other !== removedTile)

  const submitButton = useRef<HTMLButtonElement>(null)
  const areAllTilesUsed = !available.length
  // Pressing the last available word removes its focused button, so move the focus to the submit button.
  useEffect(() => {
    if (areAllTilesUsed && document.activeElement === document.body) submitButton.current?.focus()
  }, [areAllTilesUsed])

  if (!options.length) {
    const areOptionsMissing = !question.options || question.options.length === 0
    return areOptionsMissing ? (
      <Loading
        label={
          <>
            <p>Đang tải các mục câu hỏi...</p>
            <p>Vui lòng đợi trong khi chúng tôi chuẩn bị bài tập của bạn</p>
          </>
        }
      />
    ) : (
      <Warning>Không thể tải các mục câu hỏi. Vui lòng làm mới trang.</Warning>
    )
  }
  return (
    <QuestionFrame
      {...props}
      draft={draft}
      instruction="Nhấn các từ theo thứ tự đúng để tạo thành câu hoàn chỉnh"
      hasMedia
      button={{
        ref: submitButton,
        label: <>{areAllTilesUsed && <Check aria-hidden className="size-5" />} Kiểm tra</>,
        busyLabel: 'Đang kiểm tra...',
        disabled: !areAllTilesUsed,
      }}
      extraFeedback={
        !userAnswer?.is_correct &&
        question.metadata?.original_sentence && (
          <>
            <p className="font-medium">Câu đúng:</p>
            <p lang="en">{question.metadata.original_sentence}</p>
          </>
        )
      }
      above={
        <Tiles
          label="Câu của bạn"
          tiles={line}
          tileClass="bg-blue-600 text-white"
          disabled={disabled}
          onPress={(tile) => changeTiles(removeTile(line, tile), [...available, tile])}
        />
      }
    >
      <h3 className="font-medium">Từ có sẵn:</h3>
      <Tiles
        label="Từ có sẵn"
        tiles={available}
        tileClass="border border-field bg-white"
        disabled={disabled}
        onPress={(tile) => changeTiles([...line, tile], removeTile(available, tile))}
      />
    </QuestionFrame>
  )
}

interface TilesProps {
  label: string
  tiles: ExamQuestionOption[]
  tileClass: string
  disabled: boolean | undefined
  onPress: (tile: ExamQuestionOption) => void
}

function Tiles({ label, tiles, tileClass, disabled, onPress }: TilesProps) {
  const list = useRef<HTMLUListElement>(null)
  useRestoredFocus(list)
  return (
    <ul
      ref={list}
      aria-label={label}
      data-fast-presses="touch"
      className="flex min-h-16 flex-wrap gap-2 rounded-xl border border-dashed border-field bg-slate-50 p-2.5"
    >
      {tiles.map((tile) => (
        <li key={tile.id}>
          <button
            type="button"
            lang="en"
            disabled={disabled}
            onClick={() => onPress(tile)}
            className={`min-h-11 rounded-lg px-3 font-medium ${tileClass}`}
          >
            {tile.content}
          </button>
        </li>
      ))}
    </ul>
  )
}
