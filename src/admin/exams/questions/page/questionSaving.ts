import { useRef } from 'react'
import { isGone } from '@/admin/kit/actions'
import { mayHaveArrived } from '@/api/request'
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
  })
  const note = (failure: unknown) => {
    stored.current.isUnsure = mayHaveArrived(failure)
    throw failure
  }

  return async ({ type, body, options }: QuestionToSave) => {
    const { optionIds, left } = stored.current
    const idOf = ({ id, key }: PageOption) => id ?? optionIds.get(key)

    if (stored.current.isUnsure) {
      // What was made without our knowing takes the place of what is still to be made.
      const { data } = await fetchAdminExamQuestions(examId)
      const isMeant = (one: AdminExamQuestion) =>
        one.type === type && one.content === body.get('content') && !one.options?.length
      stored.current.questionId ??= data.filter(isMeant).at(-1)?.id
      const made = data
        .find(({ id }) => id === stored.current.questionId)
        ?.options?.find(({ id }) => !left.has(id))
      const missing = options.find((option) => !idOf(option))
      if (made) left.add(made.id)
      if (made && missing) optionIds.set(missing.key, made.id)
      stored.current.isUnsure = false
    }
    let { questionId } = stored.current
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
        const { data } = await createAdminExamQuestionOption(questionId, optionFields).catch(note)
        optionIds.set(option.key, data.id)
        left.add(data.id)
      }
    }
    if (failures.length) throw failures[0]
  }
}
