import {
  type ExamOptionMetadata,
  type ExamQuestionMetadata,
  type ExamQuestionOption,
  optionMetadata,
  questionKind,
} from '@/records/exam'
import { createOptionBody } from '../options/optionBody'
import { isMatchingType } from '../options/optionRules'
import type { AdminExamQuestion } from '../types'

/** An option in the form of the question page. */
export interface PageOption {
  key: string
  id?: number
  content: string
  is_correct: boolean
  /** In matching questions: "word" or "definition". */
  content_type: string
  metadata: ExamOptionMetadata
  /** In matching questions: the `key` of the word's definition. */
  definitionKey?: string
}

let keyCount = 0
/** Keys are stored as the ids of definitions, so they must stay unique after a reload of the page. */
const createKey = () => `option-${Date.now().toString(36)}-${(keyCount += 1)}`

export const createPageOption = (): PageOption => ({
  key: createKey(),
  content: '',
  is_correct: false,
  content_type: 'text',
  metadata: {},
})

export const isDefinition = ({ content_type }: PageOption) => content_type === 'definition'

const isSameId = (one: unknown, other: unknown) => one != null && String(one) === String(other)

const findDefinitionOfWord = (option: PageOption, options: PageOption[]) =>
  options.find(
    (other) => isDefinition(other) && isSameId(option.metadata.matches_with, other.metadata.id),
  )

export function toPageOptions(question: AdminExamQuestion | undefined): PageOption[] {
  const isMatchingQuestion = question && isMatchingType(question.type)
  const toPageOption = (option: ExamQuestionOption): PageOption => {
    const metadata = optionMetadata(option)
    const matchingRole = isMatchingQuestion ? metadata.type : undefined
    return {
      key: `stored-${option.id}`,
      id: option.id,
      content: option.content ?? '',
      is_correct: option.is_correct ?? false,
      content_type: matchingRole || option.content_type || 'text',
      metadata,
    }
  }
  const options = (question?.options ?? []).map(toPageOption)
  return options.map((option) => ({
    ...option,
    definitionKey: findDefinitionOfWord(option, options)?.key,
  }))
}

/**
 * Adds the default blank position to fill-in questions, because the form shows 0 before anything is entered.
 * Questions with a correct option need no blank position.
 */
export const addDefaultBlankPosition = (
  type: string,
  metadata: ExamQuestionMetadata,
  options: PageOption[],
): ExamQuestionMetadata =>
  questionKind(type)?.task === 'write' && !options.some(({ is_correct }) => is_correct)
    ? { ...metadata, blank_position: metadata.blank_position ?? 0 }
    : metadata

/** Returns the id that words store in `matches_with` to refer to this definition. */
const getDefinitionId = ({ metadata, key }: PageOption) => metadata.id || key

function createPairMetadata(option: PageOption, options: PageOption[]): ExamOptionMetadata {
  const { content_type, metadata, definitionKey } = option
  if (isDefinition(option)) return { ...metadata, type: 'definition', id: getDefinitionId(option) }
  if (content_type !== 'word') return metadata
  const definition = options.find(({ key }) => key === definitionKey)
  const matches_with =
    definition && isDefinition(definition) ? getDefinitionId(definition) : undefined
  return { ...metadata, type: 'word', matches_with }
}

/** Builds the request body for an option. This form has URLs instead of files, and only matching pairs need metadata. */
export const createPageOptionBody = (option: PageOption, options: PageOption[], type: string) =>
  createOptionBody({
    ...option,
    text: option.content,
    fileUrl: option.content,
    metadata: isMatchingType(type) ? JSON.stringify(createPairMetadata(option, options)) : null,
  })
