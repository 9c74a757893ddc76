import {
  type ExamOptionMetadata,
  type ExamQuestionMetadata,
  type ExamQuestionOption,
  optionMetadata,
  questionKind,
} from '@/records/exam'
import { optionBody } from '../options/optionBody'
import { isMatching } from '../options/optionRules'
import type { AdminExamQuestion } from '../types'

/** An option in the page form. A new one has no id before it is saved. */
export interface PageOption {
  key: string
  id?: number
  content: string
  is_correct: boolean
  /** In matching questions its role: "word" or "definition". */
  content_type: string
  metadata: ExamOptionMetadata
  /** On a word: the key of its definition. */
  partner?: string
}

let count = 0
/** Stored with a definition, to which its word refers, so it must differ from those of other visits. */
const newKey = () => `option-${Date.now().toString(36)}-${(count += 1)}`

export const newOption = (): PageOption => ({
  key: newKey(),
  content: '',
  is_correct: false,
  content_type: 'text',
  metadata: {},
})

export const isDefinition = ({ content_type }: PageOption) => content_type === 'definition'

const isSame = (one: unknown, other: unknown) => one != null && String(one) === String(other)

export function pageOptionsOf(question: AdminExamQuestion | undefined): PageOption[] {
  const asRead = (option: ExamQuestionOption): PageOption => {
    const metadata = optionMetadata(option)
    const role = question && isMatching(question.type) ? metadata.type : undefined
    return {
      key: `stored-${option.id}`,
      id: option.id,
      content: option.content ?? '',
      is_correct: option.is_correct ?? false,
      content_type: role || option.content_type || 'text',
      metadata,
    }
  }
  const options = (question?.options ?? []).map(asRead)
  return options.map((option) => ({
    ...option,
    partner: options.find(
      (other) => isDefinition(other) && isSame(option.metadata.matches_with, other.metadata.id),
    )?.key,
  }))
}

/**
 * The form shows the first word as the missing one until another is chosen. So it is, unless right answers stand
 * among the options.
 */
export const pageMetadata = (
  type: string,
  metadata: ExamQuestionMetadata,
  options: PageOption[],
): ExamQuestionMetadata =>
  questionKind(type)?.task === 'write' && !options.some(({ is_correct }) => is_correct)
    ? { ...metadata, blank_position: metadata.blank_position ?? 0 }
    : metadata

/** The name under which words find a definition. */
const pairId = ({ metadata, key }: PageOption) => metadata.id || key

function pairing(option: PageOption, options: PageOption[]): ExamOptionMetadata {
  const { content_type, metadata, partner } = option
  if (isDefinition(option)) return { ...metadata, type: 'definition', id: pairId(option) }
  if (content_type !== 'word') return metadata
  const definition = options.find(({ key }) => key === partner)
  const matches_with = definition && isDefinition(definition) ? pairId(definition) : undefined
  return { ...metadata, type: 'word', matches_with }
}

/** Only the pairs of matching questions need metadata. Sounds and pictures are given by their addresses. */
export const pageOptionBody = (option: PageOption, options: PageOption[], type: string) =>
  optionBody({
    ...option,
    text: option.content,
    address: option.content,
    metadata: isMatching(type) ? JSON.stringify(pairing(option, options)) : null,
  })
