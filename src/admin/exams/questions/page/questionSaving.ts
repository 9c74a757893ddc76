import { useRef } from 'react'
import {
  createAdminExamQuestion,
  createAdminExamQuestionOption,
  deleteAdminExamQuestionOption,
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
  })

  return async ({ type, body, options }: QuestionToSave) => {
    const { optionIds, left } = stored.current
    let questionId = stored.current.questionId
    if (questionId) {
      await updateAdminExamQuestion(examId, questionId, body)
    } else {
      questionId = (await createAdminExamQuestion(examId, body)).data.id
      stored.current.questionId = questionId
    }

    const failures: unknown[] = []
    const goOn = (log: string) => (failure: unknown) => {
      console.warn(log, failure)
      failures.push(failure)
    }
    const idOf = ({ id, key }: PageOption) => id ?? optionIds.get(key)
    const kept = new Set(options.map(idOf))
    for (const id of left) {
      if (kept.has(id)) continue
      await deleteAdminExamQuestionOption(questionId, id).then(
        () => left.delete(id),
        goOn(`Failed to delete option ${id}:`),
      )
    }
    for (const option of options) {
      const id = idOf(option)
      const optionFields = pageOptionBody(option, options, type)
      if (id) {
        await updateAdminExamQuestionOption(questionId, id, optionFields).catch(
          goOn(`Failed to update option ${id}:`),
        )
      } else {
        const { data } = await createAdminExamQuestionOption(questionId, optionFields)
        optionIds.set(option.key, data.id)
        left.add(data.id)
      }
    }
    if (failures.length) throw failures[0]
  }
}
