import {
  type ExamOptionMetadata,
  type ExamQuestionMetadata,
  type ExamQuestionOption,
  optionMetadata,
  questionKind,
} from '@/records/exam'
import { createOptionBody } from '../options/optionBody'
import { isMatchingQuestionType } from '../options/optionRules'
import type { AdminExamQuestion } from '../types'

/** An option that is edited on the question page. */
export interface EditableOption {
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
/** The key of a new definition is stored as its `metadata.id`, so it must stay unique after the page has reloaded. */
const createKey = () => `option-${Date.now().toString(36)}-${(keyCount += 1)}`

export const createEditableOption = (): EditableOption => ({
  key: createKey(),
  content: '',
  is_correct: false,
  content_type: 'text',
  metadata: {},
})

export const isDefinition = ({ content_type }: EditableOption) => content_type === 'definition'

const isSameId = (one: unknown, other: unknown) => one != null && String(one) === String(other)

const findDefinitionOfWord = (option: EditableOption, options: EditableOption[]) =>
  options.find(
    (other) => isDefinition(other) && isSameId(option.metadata.matches_with, other.metadata.id),
  )

/** Prepares a question's options for the form. Options in `knownOptions` keep their key from there. */
export function toEditableOptions(
  question: AdminExamQuestion | undefined,
  knownOptions: Pick<EditableOption, 'key' | 'id'>[] = [],
): EditableOption[] {
  const isMatchingQuestion = question && isMatchingQuestionType(question.type)
  const toEditableOption = (option: ExamQuestionOption): EditableOption => {
    const metadata = optionMetadata(option)
    const matchingRole = isMatchingQuestion ? metadata.type : undefined
    return {
      key: knownOptions.find(({ id }) => id === option.id)?.key ?? `stored-${option.id}`,
      id: option.id,
      content: option.content ?? '',
      is_correct: option.is_correct ?? false,
      content_type: matchingRole || option.content_type || 'text',
      metadata,
    }
  }
  const options = (question?.options ?? []).map(toEditableOption)
  return options.map((option) => ({
    ...option,
    definitionKey: findDefinitionOfWord(option, options)?.key,
  }))
}

/**
 * Adds the blank position 0 to fill-in questions without one, because the form shows 0 for them. If a question has a
 * correct option, this option contains the answer, and no blank position is needed.
 */
export const addDefaultBlankPosition = (
  type: string,
  metadata: ExamQuestionMetadata,
  options: EditableOption[],
): ExamQuestionMetadata =>
  questionKind(type)?.task === 'write' && !options.some(({ is_correct }) => is_correct)
    ? { ...metadata, blank_position: metadata.blank_position ?? 0 }
    : metadata

/** Returns the id that words store in `matches_with` to refer to this definition. */
const getDefinitionId = ({ metadata, key }: EditableOption) => metadata.id || key

function createPairMetadata(option: EditableOption, options: EditableOption[]): ExamOptionMetadata {
  const { content_type, metadata, definitionKey } = option
  if (isDefinition(option)) return { ...metadata, type: 'definition', id: getDefinitionId(option) }
  if (content_type !== 'word') return metadata
  const definition = options.find(({ key }) => key === definitionKey)
  const matches_with =
    definition && isDefinition(definition) ? getDefinitionId(definition) : undefined
  return { ...metadata, type: 'word', matches_with }
}

/**
 * Builds the request body for an option. The content of a picture or sound is its URL. Metadata is sent only for the
 * options of matching questions.
 */
export const toRequestBody = (option: EditableOption, options: EditableOption[], type: string) =>
  createOptionBody({
    ...option,
    text: option.content,
    fileUrl: option.content,
    metadata: isMatchingQuestionType(type)
      ? JSON.stringify(createPairMetadata(option, options))
      : null,
  })
