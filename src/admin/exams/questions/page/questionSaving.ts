import { useEffect, useRef } from 'react'
import { isGone } from '@/admin/kit/actions'
import { mayHaveSucceeded } from '@/api/request'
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
import { type PageOption, createPageOptionBody, toEditableOptions } from './pageOptions'

export interface QuestionToSave {
  type: string
  body: FormData
  options: PageOption[]
}

const toText = (body: FormData) => JSON.stringify([...body])

/** Maps the ids of the question's options to what the page would send for them. */
const readStoredOptions = (question?: AdminExamQuestion) =>
  new Map(
    toEditableOptions(question).map((option, _, options) => [
      option.id!,
      toText(createPageOptionBody(option, options, question!.type)),
    ]),
  )

/**
 * Returns a function that saves a question and then its options, one request at a time. If a request fails, the next
 * save continues from there, so that nothing is created or deleted twice.
 */
export function useSaveQuestion(examId: string, question?: AdminExamQuestion) {
  const progress = useRef({
    questionId: question?.id,
    /** Maps the keys of new options to the ids that the server has assigned. */
    optionIds: new Map<string, number>(),
    /**
     * The content of the options that the server has, by id. Options that weren't edited aren't sent, because somebody
     * else may have corrected them since. An empty text means that the content isn't known.
     */
    storedOptions: readStoredOptions(question),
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

  async function save({ type, body, options }: QuestionToSave) {
    const { optionIds, storedOptions } = progress.current
    const getOptionId = ({ id, key }: PageOption) => id ?? optionIds.get(key)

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
            !storedOptions.has(id) &&
            (isNew || content?.trim() === progress.current.lastSentContent?.trim()),
        )
      if (createdOption) storedOptions.set(createdOption.id, '')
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
    for (const id of storedOptions.keys()) {
      if (remainingIds.has(id)) continue
      await deleteAdminExamQuestionOption(questionId, id)
        // If the response to an earlier deletion was lost, the option is gone already.
        .catch((failure: unknown) => {
          if (!isGone(failure)) throw failure
        })
        .then(
          () => storedOptions.delete(id),
          createFailureHandler(`Failed to delete option ${id}:`),
        )
    }
    for (const option of options) {
      const id = getOptionId(option)
      const optionFields = createPageOptionBody(option, options, type)
      const content = toText(optionFields)
      if (id) {
        if (storedOptions.get(id) === content) continue
        storedOptions.set(id, '')
        await updateAdminExamQuestionOption(questionId, id, optionFields).then(
          () => storedOptions.set(id, content),
          createFailureHandler(`Failed to update option ${id}:`),
        )
      } else {
        progress.current.lastSentContent = option.content
        const { data } = await createAdminExamQuestionOption(questionId, optionFields).catch(
          rememberLostResponse,
        )
        optionIds.set(option.key, data.id)
        storedOptions.set(data.id, content)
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
