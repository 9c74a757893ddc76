import { questionKind } from '@/records/exam'

/** Returns true if the question's options are pairs of a word and a definition. */
export const isMatchingQuestionType = (type: string) => questionKind(type)?.task === 'match'

export const needsOptions = (type: string) =>
  isMatchingQuestionType(type) || questionKind(type)?.task === 'choose'

/** Returns true if the dialog has no field for the correct answer, which is then entered on the question's page. */
export const dialogLacksAnswer = (type: string) =>
  ['write', 'order', 'match'].includes(questionKind(type)?.task ?? '')

interface RuleTexts {
  tooFew: string
  noneCorrect: string
  /** The error for matching questions with fewer than two pairs. Without it, any number of pairs is valid. */
  tooFewPairs?: string
}

/** Returns the text for the first rule that the options break, or undefined if they are valid. */
export function findOptionsError(
  type: string,
  options: { is_correct?: boolean | null }[],
  { tooFew, noneCorrect, tooFewPairs }: RuleTexts,
) {
  if (!needsOptions(type)) return undefined
  if (isMatchingQuestionType(type)) return options.length < 4 ? tooFewPairs : undefined
  if (options.length < 2) return tooFew
  return options.some((option) => option.is_correct) ? undefined : noneCorrect
}
