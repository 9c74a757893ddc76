import { useRef } from 'react'
import { isSame } from '@/admin/kit/mergeEdits'
import { blockingRequest } from '@/api/request'
import { trackSave } from '@/api/runningSaves'
import {
  createAdminExamQuestion,
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  fetchAdminExamQuestions,
  updateAdminExamQuestion,
  updateAdminExamQuestionOption,
} from '../service'
import type { AdminExamQuestion } from '../types'
import { type KnownOption, mergeOptions, omitChangedFields } from './mergeOptions'
import {
  type EditableOption,
  toRequestBody,
  isDefinition,
  toEditableOptions,
} from './editableOptions'

export interface QuestionToSave {
  type: string
  body: FormData
  options: EditableOption[]
  /** The options before the user's edits. Only the first save reads them. */
  originalOptions: EditableOption[]
}

/** Forms send each line break as "\r\n". */
const normalize = (text?: string | null) => (text ?? '').replaceAll('\r\n', '\n').trim()

/** Finds a question or option that the server has created, but whose response was lost. */
const findCreated = <Row extends { id: number; content?: string | null }>(
  rows: Row[] | null | undefined,
  sentContent: string | undefined,
  previousIds: (number | undefined)[],
) =>
  rows?.find(
    ({ id, content }) => normalize(content) === normalize(sentContent) && !previousIds.includes(id),
  )

/**
 * Returns a function that saves a question and then its options, one request at a time. Each save starts by loading
 * what the server has. After a failure, the next save therefore sends only what is missing, and creates nothing twice.
 */
export function useSaveQuestion(examId: string, question?: AdminExamQuestion) {
  const questionId = useRef(question?.id)
  /** The last request to create the question, and the ids of the exam's questions before it. */
  const createRequest = useRef<{ content: string; previousIds: number[] }>(null)
  const saveOptions = useSaveOptions()

  async function save(edited: QuestionToSave) {
    const { data: questions } = await fetchAdminExamQuestions(examId, blockingRequest)
    if (createRequest.current) {
      const { content, previousIds } = createRequest.current
      questionId.current ??= findCreated(questions, content, previousIds)?.id
    }
    const latestQuestion = questions.find(({ id }) => id === questionId.current)
    if (questionId.current) {
      await updateAdminExamQuestion(examId, questionId.current, edited.body)
    } else {
      const content = String(edited.body.get('content'))
      createRequest.current = { content, previousIds: questions.map(({ id }) => id) }
      questionId.current = (await createAdminExamQuestion(examId, edited.body)).data.id
    }
    await saveOptions(questionId.current, edited, latestQuestion)
  }
  return (edited: QuestionToSave) => {
    const allRequests = save(edited)
    // A list that loads meanwhile must load again after the last request.
    trackSave(allRequests, `/${questionId.current}`)
    return allRequests
  }
}

/**
 * Returns a function that deletes, updates and creates options until the server has the same ones as the page. Changes
 * that somebody else has made since the page was loaded stay.
 */
function useSaveOptions() {
  const knownOptions = useRef<KnownOption[]>(undefined)
  const findKnown = (key: string) => knownOptions.current!.find((option) => option.key === key)
  const remember = (option: KnownOption) => {
    knownOptions.current = knownOptions.current!.filter(({ key }) => key !== option.key)
    knownOptions.current.push(option)
  }

  return async function saveOptions(
    questionId: number,
    { type, options, originalOptions }: QuestionToSave,
    latestQuestion?: AdminExamQuestion,
  ) {
    knownOptions.current ??= originalOptions
    // An option has no id if the response to creating it was lost. Forget the option if the server hasn't created it.
    const knownIds = knownOptions.current.map(({ id }) => id)
    knownOptions.current = knownOptions.current.flatMap((option) => {
      const id = option.id ?? findCreated(latestQuestion?.options, option.content, knownIds)?.id
      return id ? { ...option, id } : []
    })
    const latestOptions = toEditableOptions(latestQuestion, knownOptions.current)
    const editedOptions = options.map((option) => ({ ...option, id: findKnown(option.key)?.id }))
    const mergedOptions = mergeOptions(knownOptions.current, editedOptions, latestOptions)
    const isUnchangedOnServer = (option: EditableOption) =>
      type === latestQuestion?.type &&
      !(isDefinition(option) && !option.metadata.id) && // a definition gets its id when it is saved
      latestOptions.some((latest) => isSame(latest, option))

    const failures: unknown[] = []
    const continueAfterFailure = (message: string) => (failure: unknown) => {
      console.warn(message, failure)
      failures.push(failure)
    }
    for (const { key, id } of latestOptions) {
      if (!findKnown(key) || options.some((option) => option.key === key)) continue
      await deleteAdminExamQuestionOption(questionId, id!).catch(
        continueAfterFailure(`Failed to delete option ${id}:`),
      )
    }
    for (const edited of editedOptions) {
      const option = mergedOptions.find(({ key }) => key === edited.key)
      if (!option || isUnchangedOnServer(option)) continue
      const { id } = option
      const body = toRequestBody(option, mergedOptions, type)
      // The response may get lost. Until it arrives, remember only what is certain.
      if (id) {
        remember(omitChangedFields(findKnown(edited.key)!, edited))
        await updateAdminExamQuestionOption(questionId, id, body).then(
          () => remember(edited),
          continueAfterFailure(`Failed to update option ${id}:`),
        )
      } else {
        remember({ ...edited, id: undefined })
        const { data } = await createAdminExamQuestionOption(questionId, body)
        remember({ ...edited, id: data.id })
      }
    }
    if (failures.length) throw failures[0]
  }
}
