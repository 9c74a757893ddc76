import { useEffect, useRef } from 'react'
import { isSame } from '@/admin/kit/mergeEdits'
import { ignoreNotFound, mayHaveSucceeded, preferLatestRecord } from '@/api/request'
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
import { type KnownOption, mergeOptions, omitChangedFields } from './mergeOptions'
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
    /** Whether the response to a create request was lost. The server may then have created the record. */
    mayHaveCreated: false,
    /** Content of the question or option in the last create request. */
    lastSentContent: undefined as string | undefined,
    /**
     * The questions that the exam had before the first save. After a lost response, they show which question is new.
     * Undefined while they load. Null if the first save started before they had loaded.
     */
    previousQuestions: undefined as AdminExamQuestion[] | null | undefined,
  })
  const knownOptions = useRef<KnownOption[]>(toEditableOptions(question))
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

  const findKnown = (key: string) => knownOptions.current.find((option) => option.key === key)
  const forget = (key: string) => {
    knownOptions.current = knownOptions.current.filter((option) => option.key !== key)
  }
  const remember = (option: KnownOption) => {
    forget(option.key)
    knownOptions.current.push(option)
  }

  /** Looks for the record whose response was lost, so that the next request updates it instead of creating it again. */
  async function findCreatedRecord(options: PageOption[]) {
    const { data } = await fetchAdminExamQuestions(examId)
    const { previousQuestions, lastSentContent } = progress.current
    const isCreatedQuestion = ({ id, content }: AdminExamQuestion) =>
      previousQuestions?.every((previous) => previous.id !== id) &&
      content?.trim() === lastSentContent?.trim()
    progress.current.questionId ??= data.find(isCreatedQuestion)?.id
    const createdOption = data
      .find(({ id }) => id === progress.current.questionId)
      ?.options?.find(
        ({ id, content }) =>
          knownOptions.current.every((known) => known.id !== id) &&
          (isNew || content?.trim() === lastSentContent?.trim()),
      )
    if (createdOption) {
      const { id } = createdOption
      const firstNewOption = options.find(({ key }) => !findKnown(key))
      remember({ key: firstNewOption?.key ?? `stored-${id}`, id })
    }
    progress.current.mayHaveCreated = false
  }

  /** `unsent` contains the options that the server doesn't have in this form. */
  async function mergeWithLatestOptions(type: string, editedOptions: PageOption[]) {
    const { questionId } = progress.current
    const loadLatest = async () =>
      questionId ? (await fetchExamQuestion(examId, questionId)).data : undefined
    const latestQuestion = await preferLatestRecord(loadLatest(), undefined, 10_000)
    const latestOptions = latestQuestion && toEditableOptions(latestQuestion, knownOptions.current)
    const options = latestOptions
      ? mergeOptions(knownOptions.current, editedOptions, latestOptions)
      : editedOptions
    const isStored = (option: PageOption) =>
      type === (latestQuestion ?? question)?.type &&
      !(isDefinition(option) && !option.metadata.id) && // a definition gets its id when it is saved
      (latestOptions ?? knownOptions.current).some((stored) => isSame(stored, option))
    return { options, unsent: options.filter((option) => !isStored(option)) }
  }

  async function save(edited: QuestionToSave) {
    const { type, body } = edited
    if (progress.current.mayHaveCreated) await findCreatedRecord(edited.options)
    const editedOptions = edited.options.map((option) => ({
      ...option,
      id: findKnown(option.key)?.id,
    }))
    const { options, unsent } = await mergeWithLatestOptions(type, editedOptions)

    let { questionId } = progress.current
    // If the previous questions are still loading, ignore them: the response may already include the new question.
    progress.current.previousQuestions ??= null
    if (questionId) {
      await updateAdminExamQuestion(examId, questionId, body)
    } else {
      progress.current.lastSentContent = String(body.get('content'))
      questionId = (await createAdminExamQuestion(examId, body).catch(rememberLostResponse)).data.id
      progress.current.questionId = questionId
    }

    const failures: unknown[] = []
    const findEdited = (key: string) => editedOptions.find((option) => option.key === key)
    for (const { key, id } of knownOptions.current) {
      if (findEdited(key)) continue
      try {
        // If the response to an earlier deletion was lost, the option is gone already.
        await deleteAdminExamQuestionOption(questionId, id!).catch(ignoreNotFound(undefined))
        forget(key)
      } catch (failure) {
        console.warn(`Failed to delete option ${id}:`, failure)
        failures.push(failure)
      }
    }
    for (const option of unsent) {
      const { key, id } = option
      const optionFields = createPageOptionBody(option, options, type)
      // Remember the option as it is on the page, so that the next save finds what has been edited since. Options that
      // somebody else has added aren't on the page.
      const optionOnPage = findEdited(key)
      if (!id) {
        progress.current.lastSentContent = option.content
        const { data } = await createAdminExamQuestionOption(questionId, optionFields).catch(
          rememberLostResponse,
        )
        remember({ ...optionOnPage!, id: data.id })
        continue
      }
      try {
        await updateAdminExamQuestionOption(questionId, id, optionFields)
        if (optionOnPage) remember(optionOnPage)
      } catch (failure) {
        console.warn(`Failed to update option ${id}:`, failure)
        failures.push(failure)
        if (optionOnPage && mayHaveSucceeded(failure))
          remember(omitChangedFields(findKnown(key)!, optionOnPage))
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
