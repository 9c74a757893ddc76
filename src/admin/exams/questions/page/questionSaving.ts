import { useEffect, useRef } from 'react'
import { isGone } from '@/admin/kit/actions'
import { mayHaveSucceeded } from '@/api/request'
import {
  createAdminExamQuestion,
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
  fetchAdminExamQuestions,
  updateAdminExamQuestion,
  updateAdminExamQuestionOption,
} from '../service'
import type { AdminExamQuestion } from '../types'
import { type PageOption, pageOptionBody } from './pageOptions'

export interface QuestionToSave {
  type: string
  body: FormData
  options: PageOption[]
}

/**
 * Saves a question and then its options, one after the other. What a save that failed in part has done
 * is remembered: the next one goes on from there, creates nothing again and deletes nothing twice.
 */
export function useQuestionSaving(examId: string, question?: AdminExamQuestion) {
  const stored = useRef({
    questionId: question?.id,
    /** By the keys of the form. */
    optionIds: new Map<string, number>(),
    left: new Set(question?.options?.map(({ id }) => id)),
    /** The answer to a creation got lost. */
    isUnsure: false,
    /** The text of the option that was being created then. */
    sentOption: undefined as string | undefined,
    /** What the exam had before the first save, which has made none of it; null where nobody knows. */
    older: undefined as AdminExamQuestion[] | null | undefined,
  })
  const isNew = !question
  useEffect(() => {
    if (!isNew) return
    fetchAdminExamQuestions(examId).then(
      ({ data }) => {
        if (stored.current.older === undefined) stored.current.older = data
      },
      () => {},
    )
  }, [examId, isNew])
  const note = (failure: unknown) => {
    stored.current.isUnsure = mayHaveSucceeded(failure)
    throw failure
  }

  return async ({ type, body, options }: QuestionToSave) => {
    const { optionIds, left } = stored.current
    const idOf = ({ id, key }: PageOption) => id ?? optionIds.get(key)

    if (stored.current.isUnsure) {
      // What was made without our knowing takes the place of what is still to be made.
      const { data } = await fetchAdminExamQuestions(examId)
      const { older } = stored.current
      const isMeant = (one: AdminExamQuestion) =>
        older?.every(({ id }) => id !== one.id) &&
        one.type === type &&
        one.content === body.get('content')
      stored.current.questionId ??= data.find(isMeant)?.id
      const missing = options.find((option) => !idOf(option))
      const made = data
        .find(({ id }) => id === stored.current.questionId)
        ?.options?.find(
          ({ id, content }) =>
            !left.has(id) && (isNew || content?.trim() === stored.current.sentOption?.trim()),
        )
      if (made) left.add(made.id)
      if (made && missing) optionIds.set(missing.key, made.id)
      stored.current.isUnsure = false
    }
    let { questionId } = stored.current
    // An answer that comes from now on may hold the new question.
    stored.current.older ??= null
    if (questionId) {
      await updateAdminExamQuestion(examId, questionId, body)
    } else {
      questionId = (await createAdminExamQuestion(examId, body).catch(note)).data.id
      stored.current.questionId = questionId
    }

    const failures: unknown[] = []
    const goOn = (log: string) => (failure: unknown) => {
      console.warn(log, failure)
      failures.push(failure)
    }
    const kept = new Set(options.map(idOf))
    for (const id of left) {
      if (kept.has(id)) continue
      await deleteAdminExamQuestionOption(questionId, id)
        // The last answer may have got lost.
        .catch((failure: unknown) => {
          if (!isGone(failure)) throw failure
        })
        .then(() => left.delete(id), goOn(`Failed to delete option ${id}:`))
    }
    for (const option of options) {
      const id = idOf(option)
      const optionFields = pageOptionBody(option, options, type)
      if (id) {
        await updateAdminExamQuestionOption(questionId, id, optionFields).catch(
          goOn(`Failed to update option ${id}:`),
        )
      } else {
        stored.current.sentOption = option.content
        const { data } = await createAdminExamQuestionOption(questionId, optionFields).catch(note)
        optionIds.set(option.key, data.id)
        left.add(data.id)
      }
    }
    if (failures.length) throw failures[0]
  }
}
