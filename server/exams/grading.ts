/*
 * Decides whether an answer is correct, without reading or writing the store. `isCorrectAnswer`
 * finds the task of the question type and passes the answer to the check for that task, while
 * recordings go to `gradeSpeech`. Texts are compared through `splitWords`, so case, punctuation
 * and the style of apostrophes don't affect a grade.
 */
import { type ExamTask, questionKind } from '@/records/exam'
import type { ExamOption, ExamQuestion } from './records'

/** A learner's answer to a question, unless the answer is spoken. */
export interface WrittenAnswer {
  user_answer?: string
  selected_options?: unknown[]
  matches?: Record<string, unknown>
}

/**
 * Turns "It’s night!" into "it's" and "night". Null or undefined gives no words.
 */
export const splitWords = (text: unknown): string[] =>
  String(text ?? '')
    .toLowerCase()
    .replace(/[‘’ʼ′`]/g, "'")
    .match(/[\p{L}\p{N}']+/gu) ?? []
/** Returns whether a text contains a word or phrase. "Today" doesn't contain "day". */
export const containsWords = (text: string, phrase: string) =>
  ` ${splitWords(text).join(' ')} `.includes(` ${splitWords(phrase).join(' ')} `)

const hasSameWords = (one: unknown, other: unknown) =>
  splitWords(one).join(' ') === splitWords(other).join(' ')

/** Compares two ids, which can be numbers or text. */
const isSameId = (one: unknown, other: unknown) => one != null && String(one) === String(other)

const isBlankCorrect: Check = ({ content, metadata }, options, { user_answer }) => {
  const blankPosition = metadata.blank_position
  // For "Good morning, Anna." and position 1 this is "morning,". Without a position, only the
  // correct options are accepted.
  const missingWord =
    blankPosition == null
      ? []
      : content.split(' ').slice(Number(blankPosition), Number(blankPosition) + 1)
  const acceptedAnswers = options
    .filter((option) => option.is_correct)
    .map((option) => option.content)
  return [...missingWord, ...acceptedAnswers].some((text) => hasSameWords(text, user_answer))
}

const isOrderCorrect: Check = ({ metadata }, options, { selected_options = [] }) => {
  const chosenOptions = selected_options.map((id) =>
    options.find((option) => isSameId(option.id, id)),
  )
  // Compares texts and not ids, so two options with the same word can change places.
  return hasSameWords(
    metadata.original_sentence,
    chosenOptions.map((option) => option?.content).join(' '),
  )
}

/**
 * Exactly one id must be sent. An empty selection has no id, which matches no option.
 */
const isChoiceCorrect: Check = (_, options, { selected_options: [id, ...otherIds] = [] }) =>
  !otherIds.length && options.some((option) => option.is_correct && isSameId(option.id, id))

const arePairsCorrect: Check = (_, options, { matches = {} }) => {
  const words = options.filter((option) => option.metadata.type === 'word')
  return words.every((word) => {
    // A word without a match finds no definition, and `isSameId` then returns false, so every word
    // needs its pair.
    const definition = options.find((option) => isSameId(option.id, matches[word.id]))
    return isSameId(word.metadata.matches_with, definition?.metadata.id)
  })
}

type Check = (question: ExamQuestion, options: ExamOption[], answer: WrittenAnswer) => boolean

const checks: Record<ExamTask, Check> = {
  write: isBlankCorrect,
  order: isOrderCorrect,
  choose: isChoiceCorrect,
  match: arePairsCorrect,
  speak: () => false, // only a recording counts, see `gradeSpeech`
}

export const isCorrectAnswer: Check = (question, options, answer) => {
  // A type that `questionKind` doesn't know gets no credit.
  const kind = questionKind(question.type)
  return kind ? checks[kind.task](question, options, answer) : false
}

/** Grades a spoken answer by the recognized text and by its fluency from 0 to 100. */
export function gradeSpeech(text: string, recognizedText: string, fluencyPercent: number) {
  const words = splitWords(text)
  const missingWords = words.filter((word) => !splitWords(recognizedText).includes(word))
  // A text without words gets 0 here instead of a division by zero.
  const accuracy = words.length ? 1 - missingWords.length / words.length : 0
  const fluency = fluencyPercent / 100
  // If every word is heard, a fluency of 20 percent is enough: (0.2 + 1) / 2 = 0.6.
  const overall = (fluency + accuracy) / 2
  return {
    is_correct: overall >= 0.6,
    feedback: recognizedText ? `Đã nghe được: “${recognizedText}”` : 'Không nghe được gì.',
    pronunciation_score: {
      overall,
      fluency,
      accuracy,
      problem_sounds: [...new Set(missingWords)], // this server knows only whole words
    },
  }
}
