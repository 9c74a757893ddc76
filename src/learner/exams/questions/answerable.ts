import { toArray } from '@/api/responses'
import {
  type ExamQuestion,
  type ExamQuestionOption,
  type ExamTask,
  optionMetadata,
  questionKind,
} from '@/records/exam'

/** Splits the question's sentence into words. Returns null if the question doesn't say which word is missing. */
export function getWordsWithBlank({ content, metadata }: ExamQuestion) {
  const blankPosition = metadata?.blank_position
  if (!content || blankPosition == null) return null
  return content.split(' ').map((word, i) => ({ word, isBlank: i === Number(blankPosition) }))
}

/** Skips options that can't be part of an answer, because they have no id. */
export const getOptions = ({ options }: ExamQuestion): ExamQuestionOption[] =>
  toArray(options).filter((option) => option?.id != null)

/** Returns the URLs of the question's pictures. */
export const getPictures = (question: ExamQuestion) => [
  question.image_path,
  ...getOptions(question).map((option) =>
    option.content_type === 'image' ? option.content : null,
  ),
]

export function getMatchingColumns(question: ExamQuestion) {
  const optionsOfType = (type: string) =>
    getOptions(question).filter((option) => optionMetadata(option).type === type)
  return { words: optionsOfType('word'), definitions: optionsOfType('definition') }
}

const hasOptions = (question: ExamQuestion) => getOptions(question).length > 0

const answerChecks: Record<ExamTask, (question: ExamQuestion) => boolean> = {
  write: (question) =>
    getWordsWithBlank(question)?.some(({ isBlank }) => isBlank) ?? Boolean(question.content),
  order: hasOptions,
  choose: hasOptions,
  match(question) {
    const { words, definitions } = getMatchingColumns(question)
    return definitions.length >= words.length
  },
  speak: () => true,
}

/** Returns false if the question lacks data, such as its options. Learners can then continue without an answer. */
export function canBeAnswered(question: ExamQuestion) {
  const kind = questionKind(question.type)
  return kind ? answerChecks[kind.task](question) : false
}
