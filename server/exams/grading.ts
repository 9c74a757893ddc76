import { type ExamTask, questionKind } from '@/records/exam'
import type { ExamOption, ExamQuestion } from './records'

/** What a learner sends for a question that isn't spoken. */
export interface WrittenAnswer {
  user_answer?: string
  selected_options?: unknown[]
  matches?: Record<string, unknown>
}

export const wordsOf = (text: unknown): string[] =>
  String(text ?? '')
    .toLowerCase()
    .replace(/[‘’ʼ′`]/g, "'")
    .match(/[\p{L}\p{N}']+/gu) ?? []
const saysSame = (one: unknown, other: unknown) =>
  wordsOf(one).join(' ') === wordsOf(other).join(' ')

/** Ids come as numbers or as texts. */
const isSame = (one: unknown, other: unknown) => one != null && String(one) === String(other)

const isFilledRight: Check = ({ content, metadata }, options, { user_answer }) => {
  const place = metadata.blank_position
  const missing = place == null ? [] : content.split(' ').slice(Number(place), Number(place) + 1)
  const others = options.filter((option) => option.is_correct).map((option) => option.content)
  return [...missing, ...others].some((text) => saysSame(text, user_answer))
}

const isOrderRight: Check = ({ metadata }, options, { selected_options = [] }) => {
  const chosen = selected_options.map((id) => options.find((option) => isSame(option.id, id)))
  return saysSame(metadata.original_sentence, chosen.map((option) => option?.content).join(' '))
}

const isChoiceRight: Check = (_, options, { selected_options: [id, ...others] = [] }) =>
  !others.length && options.some((option) => option.is_correct && isSame(option.id, id))

const arePairsRight: Check = (_, options, { matches = {} }) => {
  const words = options.filter((option) => option.metadata.type === 'word')
  return words.every((word) => {
    const definition = options.find((option) => isSame(option.id, matches[word.id]))
    return isSame(word.metadata.matches_with, definition?.metadata.id)
  })
}

type Check = (question: ExamQuestion, options: ExamOption[], answer: WrittenAnswer) => boolean

const checks: Record<ExamTask, Check> = {
  write: isFilledRight,
  order: isOrderRight,
  choose: isChoiceRight,
  match: arePairsRight,
  speak: () => false, // only a recording counts, see `gradeSpeech`
}

export const isRight: Check = (question, options, answer) => {
  const kind = questionKind(question.type)
  return kind ? checks[kind.task](question, options, answer) : false
}

/** Grades a recording by what was heard and how it was scored, from 0 to 100. */
export function gradeSpeech(text: string, heard: string, score: number) {
  const words = wordsOf(text)
  const missing = words.filter((word) => !wordsOf(heard).includes(word))
  const accuracy = words.length ? 1 - missing.length / words.length : 0
  const overall = (score / 100 + accuracy) / 2
  return {
    is_correct: overall >= 0.6,
    feedback: heard ? `Đã nghe được: “${heard}”` : 'Không nghe được gì.',
    pronunciation_score: {
      overall,
      fluency: score / 100,
      accuracy,
      problem_sounds: [...new Set(missing)],
    },
  }
}
