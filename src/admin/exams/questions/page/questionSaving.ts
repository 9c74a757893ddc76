import { useEffect, useRef } from 'react'
import { isGone } from '@/admin/kit/actions'
import { isSame, mergeEdits } from '@/admin/kit/mergeEdits'
import { mayHaveSucceeded, preferLatestRecord } from '@/api/request'
import { trackSave } from '@/api/runningSaves'
import {
  createAdminExamQuestion,
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  fetchAdminExamQuestions,
  fetchExamQuestion,
  updateAdminExamQuestion,
  updateAdminExamQuestionOption,
} from '../service'
import type { AdminExamQuestion } from '../types'
import {
  type PageOption,
  createPageOptionBody,
  isDefinition,
  toEditableOptions,
} from './pageOptions'

export interface QuestionToSave {
  type: string
  body: FormData
  options: PageOption[]
}

/**
 * Returns a function that saves a question and then its options, one request at a time. If a request fails, the next
 * save continues from there, so that nothing is created or deleted twice.
 */
export function useSaveQuestion(examId: string, question?: AdminExamQuestion) {
  const progress = useRef({
    questionId: question?.id,
    /** Maps the keys of new options to the ids that the server has assigned. */
    optionIds: new Map<string, number>(),
    /** Ids of all options that the server has. */
    storedOptionIds: new Set(question?.options?.map(({ id }) => id)),
    /** Whether the response to a create request was lost. The server may then have created the record. */
    mayHaveCreated: false,
    /** Content of the option in the last create request. */
    lastSentContent: undefined as string | undefined,
    /**
     * The questions that the exam had before the first save. After a lost response, they show which question is new.
     * Undefined while they load. Null if the first save started before they had loaded.
     */
    previousQuestions: undefined as AdminExamQuestion[] | null | undefined,
  })
  const isNew = !question
  useEffect(() => {
    if (!isNew) return
    fetchAdminExamQuestions(examId).then(
      ({ data }) => {
        if (progress.current.previousQuestions === undefined)
          progress.current.previousQuestions = data
      },
      () => {},
    )
  }, [examId, isNew])
  const rememberLostResponse = (failure: unknown) => {
    progress.current.mayHaveCreated = mayHaveSucceeded(failure)
    throw failure
  }

  /** Adds what somebody else has changed since the page was opened, so that saving doesn't undo it. */
  async function mergeWithLatestOptions(editedOptions: PageOption[]) {
    if (!question) return { options: editedOptions, isStored: () => false }
    const load = fetchExamQuestion(examId, question.id).then(({ data }) => data)
    const latestQuestion = await preferLatestRecord(load, question, 10_000)
    const latestOptions = toEditableOptions(latestQuestion)
    return {
      options: mergeEdits(toEditableOptions(question), editedOptions, latestOptions),
      /** Whether the server has this option already. Without an id, a definition gets one when it is saved. */
      isStored: (option: PageOption, type: string) =>
        type === latestQuestion.type &&
        !(isDefinition(option) && !option.metadata.id) &&
        latestOptions.some((latest) => isSame(latest, option)),
    }
  }

  async function save({ type, body, options: editedOptions }: QuestionToSave) {
    const { optionIds, storedOptionIds } = progress.current
    const getOptionId = ({ id, key }: PageOption) => id ?? optionIds.get(key)
    const { options, isStored } = await mergeWithLatestOptions(
      editedOptions.map((option) => ({ ...option, id: getOptionId(option) })),
    )

    if (progress.current.mayHaveCreated) {
      // Look for the record whose response was lost, and use its id instead of creating the record again.
      const { data } = await fetchAdminExamQuestions(examId)
      const { previousQuestions } = progress.current
      const isCreatedQuestion = (candidate: AdminExamQuestion) =>
        previousQuestions?.every(({ id }) => id !== candidate.id) &&
        candidate.type === type &&
        candidate.content === body.get('content')
      progress.current.questionId ??= data.find(isCreatedQuestion)?.id
      const firstNewOption = options.find((option) => !getOptionId(option))
      const createdOption = data
        .find(({ id }) => id === progress.current.questionId)
        ?.options?.find(
          ({ id, content }) =>
            !storedOptionIds.has(id) &&
            (isNew || content?.trim() === progress.current.lastSentContent?.trim()),
        )
      if (createdOption) storedOptionIds.add(createdOption.id)
      if (createdOption && firstNewOption) optionIds.set(firstNewOption.key, createdOption.id)
      progress.current.mayHaveCreated = false
    }
    let { questionId } = progress.current
    // If the previous questions are still loading, ignore them: the response may already include the new question.
    progress.current.previousQuestions ??= null
    if (questionId) {
      await updateAdminExamQuestion(examId, questionId, body)
    } else {
      questionId = (await createAdminExamQuestion(examId, body).catch(rememberLostResponse)).data.id
      progress.current.questionId = questionId
    }

    const failures: unknown[] = []
    const createFailureHandler = (log: string) => (failure: unknown) => {
      console.warn(log, failure)
      failures.push(failure)
    }
    const remainingIds = new Set(options.map(getOptionId))
    for (const id of storedOptionIds) {
      if (remainingIds.has(id)) continue
      await deleteAdminExamQuestionOption(questionId, id)
        // If the response to an earlier deletion was lost, the option is gone already.
        .catch((failure: unknown) => {
          if (!isGone(failure)) throw failure
        })
        .then(
          () => storedOptionIds.delete(id),
          createFailureHandler(`Failed to delete option ${id}:`),
        )
    }
    for (const option of options) {
      if (isStored(option, type)) continue
      const id = getOptionId(option)
      const optionFields = createPageOptionBody(option, options, type)
      if (id) {
        await updateAdminExamQuestionOption(questionId, id, optionFields).catch(
          createFailureHandler(`Failed to update option ${id}:`),
        )
      } else {
        progress.current.lastSentContent = option.content
        const { data } = await createAdminExamQuestionOption(questionId, optionFields).catch(
          rememberLostResponse,
        )
        optionIds.set(option.key, data.id)
        storedOptionIds.add(data.id)
      }
    }
    if (failures.length) throw failures[0]
  }
  return (edited: QuestionToSave) => {
    const allRequests = save(edited)
    trackSave(allRequests) // a list that loads meanwhile must load again after the last request
    return allRequests
  }
}
