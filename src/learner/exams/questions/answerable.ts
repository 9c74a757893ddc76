import {
  type ExamQuestion,
  type ExamQuestionOption,
  type ExamTask,
  optionMetadata,
  questionKind,
} from '@/records/exam'

/** The words of a sentence and the place of the one to fill in, or null where the sentence has no such place. */
export function wordsWithBlank({ content, metadata }: ExamQuestion) {
  const place = metadata?.blank_position
  if (!content || place == null) return null
  return content.split(' ').map((word, i) => ({ word, isBlank: i === Number(place) }))
}

/** The two columns of a matching question. */
export function columnsOf({ options }: ExamQuestion) {
  const ofType = (type: string): ExamQuestionOption[] =>
    (options ?? []).filter((option) => optionMetadata(option).type === type)
  return { words: ofType('word'), definitions: ofType('definition') }
}

const hasOptions = ({ options }: ExamQuestion) => Boolean(options?.length)

const checks: Record<ExamTask, (question: ExamQuestion) => boolean> = {
  write: (question) =>
    wordsWithBlank(question)?.some(({ isBlank }) => isBlank) ?? Boolean(question.content),
  order: hasOptions,
  choose: hasOptions,
  match(question) {
    const { words, definitions } = columnsOf(question)
    return definitions.length >= words.length
  },
  speak: () => true,
}

/** False where a question lacks what an answer needs, so that an exam never waits for one. */
export function canBeAnswered(question: ExamQuestion) {
  const kind = questionKind(question.type)
  return kind ? checks[kind.task](question) : false
}
