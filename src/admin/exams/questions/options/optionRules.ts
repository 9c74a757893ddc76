import { questionKind } from '@/records/exam'

/** Its options are pairs of a word and a definition. */
export const isMatching = (type: string) => questionKind(type)?.task === 'match'

/** Its form holds options: some to choose from, or pairs. */
export const needsOptions = (type: string) =>
  isMatching(type) || questionKind(type)?.task === 'choose'

/** Its right answer is written on the question's own page: the missing word, the sentence, or the pairs. */
export const isWrittenOnPage = (type: string) =>
  ['write', 'order', 'match'].includes(questionKind(type)?.task ?? '')

interface RuleTexts {
  few: string
  noneRight: string
  /** Without it pairs aren't counted. */
  fewPairs?: string
}

/** What keeps a question from being saved with these options, in the words of its form. */
export function optionsProblem(
  type: string,
  options: { is_correct?: boolean | null }[],
  { few, noneRight, fewPairs }: RuleTexts,
) {
  if (!needsOptions(type)) return undefined
  if (isMatching(type)) return options.length < 4 ? fewPairs : undefined
  if (options.length < 2) return few
  return options.some((option) => option.is_correct) ? undefined : noneRight
}
